// Draws the three faces that a player answers with when we ask how he likes the game. Each has a dim form for when
// another one is chosen.
const skins = { love: ["#FFE27A", "#FFB62E", "#E08A12"], thinking: ["#FFE9A3", "#FFCB52", "#DB9A26"], angry: ["#FF9B70", "#F2553D", "#B92E22"] };
const dimmed = ["#53678A", "#3A4C6C", "#2A3954"];

const stroke = (d, colour, width) => `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
const eye = (x, y, ink, glint) => `<ellipse cx="${x}" cy="${y}" rx="15" ry="20" fill="${ink}"/><circle cx="${x + 5}" cy="${y - 8}" r="5.5" fill="${glint}"/>`;
const heart = (x, y, colour) => `<path transform="translate(${x} ${y}) scale(1.32)" d="M0 24 C-34 0 -24 -24 -8 -22 C-3 -21 0 -16 0 -13 C0 -16 3 -21 8 -22 C24 -24 34 0 0 24 Z" fill="${colour}"/>`;

const features = {
  love: (ink, blush) => `
    ${heart(84, 104, blush)}${heart(172, 104, blush)}
    <path d="M70 152 C92 164 164 164 186 152 C184 196 160 216 128 216 C96 216 72 196 70 152 Z" fill="${ink}"/>
    <path d="M94 200 C106 184 150 184 162 200 C152 211 141 216 128 216 C115 216 104 211 94 200 Z" fill="${blush}"/>`,
  thinking: (ink, blush, glint) => `
    ${eye(90, 118, ink, glint)}${eye(168, 114, ink, glint)}
    ${stroke("M66 86 C78 78 96 78 108 86", ink, 10)}${stroke("M146 70 C158 58 180 60 192 72", ink, 10)}
    ${stroke("M92 182 C112 188 140 184 166 170", ink, 12)}`,
  angry: (ink, blush, glint) => `
    ${eye(88, 126, ink, glint)}${eye(168, 126, ink, glint)}
    ${stroke("M58 84 L110 108", ink, 13)}${stroke("M198 84 L146 108", ink, 13)}
    ${stroke("M84 194 C100 168 156 168 172 194", ink, 13)}`,
};
export const moods = Object.keys(features);

export function moodSvg(mood, isDim = false) {
  const [light, middle, deep] = isDim ? dimmed : skins[mood];
  const ink = isDim ? "#16223A" : "#3B1B0C";
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256">
    <defs><radialGradient id="skin" cx="0.4" cy="0.3" r="0.78"><stop offset="0" stop-color="${light}"/><stop offset="0.6" stop-color="${middle}"/><stop offset="1" stop-color="${deep}"/></radialGradient></defs>
    <circle cx="128" cy="128" r="120" fill="url(#skin)"/>
    <ellipse cx="104" cy="46" rx="52" ry="20" fill="#ffffff" fill-opacity="${isDim ? 0.07 : 0.3}" transform="rotate(-14 104 46)"/>
    ${features[mood](ink, isDim ? "#5C7196" : "#E5264B", isDim ? "#5C7196" : "#FFFFFF")}
  </svg>`;
}
