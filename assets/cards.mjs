// Draws the frames of player cards, 420 × 600 each, in layers that lie on one another:
//   shadowSvg(tier), bannerSvg(tier), outlineSvg(tier)
// what lies on a card: upgradeSvg(), positionSvg("ST"), edgeSvg(), glowSvg(); and behind it: lightSvg().
// Qt's SVG cannot clip, so every facet ends at the frame's own corners.

/** Bright, middle, deep and dark tone of the metal, and the light behind the player. */
export const tiers = {
  bronze: ["#F3C29C", "#C17A4C", "#7A4226", "#38190D", "#FFD9B8"],
  silver: ["#FFFFFF", "#B9C7DA", "#66788F", "#242F40", "#EAF4FF"],
  gold: ["#FFF3B8", "#F3B83C", "#A86A0E", "#47260A", "#FFF6CF"],
  // Steel: a card that nobody has seen yet, and what takes the place of one.
  dark: ["#8FA4C8", "#33435F", "#1A253A", "#070C16", "#6F8BC0"],
};
/** A suspended player's card has lost its shine. */
export const punished = ["#E3A9A9", "#9C4A4F", "#5A2329", "#2A0E12", "#FFD0D0"];

/** The shield that every card is cut to. */
export const frame = "M210,14 C262,40 322,46 384,38 Q394,37 394,50 L394,448 Q394,492 356,512 L228,582 Q210,592 192,582 L64,512 Q26,492 26,448 L26,50 Q26,37 36,38 C98,46 158,40 210,14 Z";
const around = scale => `transform="translate(${210 - 210 * scale},${302 - 302 * scale}) scale(${scale})"`;
const svg = (body, width = 420, height = 600) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">${body}</svg>`;
const stops = list => list.map(([offset, colour, opacity = 1]) => `<stop offset="${offset}" stop-color="${colour}" stop-opacity="${opacity}"/>`).join("");
const down = (id, list) => `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stops(list)}</linearGradient>`;
const across = (id, list) => `<linearGradient id="${id}" x1="0" y1="0" x2="1" y2="1">${stops(list)}</linearGradient>`;

/** A cut stone behind the player: planes that catch the light differently. */
function facets(light, dark) {
  const middle = [210, 250];
  const edge = [[210, 40], [300, 60], [372, 62], [372, 190], [372, 320], [372, 446], [290, 420], [210, 420], [130, 420], [48, 446], [48, 320], [48, 190], [48, 62], [120, 60]];
  const strength = [0.26, 0.05, 0.2, 0.02, 0.1, 0.16, 0.03, 0.1, 0.04, 0.15, 0.03, 0.13, 0.06, 0.22];
  return edge.map((from, i) => {
    const to = edge[(i + 1) % edge.length];
    const colour = i % 2 ? dark : light;
    return `<polygon points="${middle} ${from} ${to}" fill="${colour}" fill-opacity="${strength[i]}"/>`;
  }).join("");
}

export function bannerSvg(tier) {
  const [bright, metal, deep, dark, light] = tiers[tier] ?? punished;
  return svg(`<defs>
${across("rim", [[0, bright], [0.28, metal], [0.46, deep], [0.62, bright], [0.8, metal], [1, deep]])}
${down("field", [[0, metal], [0.42, deep], [1, dark]])}
${down("plate", [[0, dark, 0], [0.22, dark, 0.92], [1, dark, 1]])}
${down("gloss", [[0, "#ffffff", 0.42], [1, "#ffffff", 0]])}
<radialGradient id="corner" gradientUnits="userSpaceOnUse" cx="326" cy="86" r="160">${stops([[0, dark, 0.62], [0.5, dark, 0.34], [1, dark, 0]])}</radialGradient>
<radialGradient id="light" cx="0.5" cy="0.5" r="0.5">${stops([[0, light, 0.85], [0.45, light, 0.34], [1, light, 0]])}</radialGradient>
</defs>
<path d="${frame}" fill="${dark}"/>
<path d="${frame}" fill="url(#rim)" ${around(0.985)}/>
<path d="${frame}" fill="${dark}" ${around(0.935)}/>
<path d="${frame}" fill="url(#field)" ${around(0.92)}/>
${facets(light, dark)}
<circle cx="226" cy="236" r="178" fill="url(#light)"/>
<path d="${frame}" fill="url(#corner)" ${around(0.92)}/>
<path d="M42,362 L378,362 L378,446 Q378,482 344,500 L224,565 Q210,572 196,565 L76,500 Q42,482 42,446 Z" fill="url(#plate)"/>
<path d="M52,54 C106,60 160,54 210,32 C260,54 314,60 368,54 L368,92 C280,128 140,128 52,170 Z" fill="url(#gloss)" fill-opacity="0.5"/>`);
}

/** The thin line of light around the frame. */
export function outlineSvg(tier) {
  const [bright, metal] = tiers[tier] ?? punished;
  return svg(`<defs>${across("line", [[0, bright], [0.5, metal], [1, bright]])}</defs>
<path d="${frame}" fill="none" stroke="url(#line)" stroke-width="6" stroke-linejoin="round"/>`);
}

/** The golden edge of a rare card. */
export const edgeSvg = () => svg(`<defs>${across("line", [[0, "#FFF3B8"], [0.3, "#F3B83C"], [0.5, "#FFF3B8"], [0.75, "#C7820F"], [1, "#FFE9A6"]])}</defs>
<path d="${frame}" fill="none" stroke="#47260A" stroke-width="24" stroke-linejoin="round"/><path d="${frame}" fill="none" stroke="url(#line)" stroke-width="15" stroke-linejoin="round"/>`);

/** White light around a chosen card, on 470 × 672: a card and its surroundings. */
export const lightSvg = () => svg(`<g transform="translate(25 36)">${Array.from({ length: 9 }, (_, i) => `<path d="${frame}" fill="none" stroke="#ffffff" stroke-opacity="0.09" stroke-width="${64 - i * 6}" stroke-linejoin="round"/>`).join("")}
<path d="${frame}" fill="none" stroke="#ffffff" stroke-width="16" stroke-linejoin="round"/></g>`, 470, 672);

/** Many faint shapes, one in another: Qt's SVG cannot blur. */
function soft(colour, strength, steps = 9, reach = 0.055) {
  return Array.from({ length: steps }, (_, i) =>
    `<path d="${frame}" fill="${colour}" fill-opacity="${strength / steps}" ${around(0.985 + reach * (1 - i / steps))}/>`).join("");
}
export const shadowSvg = () => svg(`<g transform="translate(0,6)">${soft("#000000", 0.7)}</g>`);

/** The outline of a card that is ready for its next rank. */
export const upgradeSvg = () => svg(`<defs>${down("line", [[0, "#C9FFE3"], [0.5, "#33E08F"], [1, "#0E9E63"]])}</defs>
${Array.from({ length: 6 }, (_, i) => `<path d="${frame}" fill="none" stroke="#33E08F" stroke-opacity="0.13" stroke-width="${10 + i * 5}" stroke-linejoin="round" ${around(0.97)}/>`).join("")}
<path d="${frame}" fill="none" stroke="url(#line)" stroke-width="9" stroke-linejoin="round" ${around(0.97)}/>`);

/** Whoever has no picture of his own. */
export const playerSvg = () => svg(`<defs>${down("body", [[0, "#E8F0FA", 0.62], [1, "#E8F0FA", 0.3]])}</defs>
<path d="M200,96 C262,96 300,140 300,206 C300,262 284,312 256,340 L256,390 C256,412 276,420 306,428 C362,442 392,470 398,530 L400,600 L0,600 L2,530 C8,470 38,442 94,428 C124,420 144,412 144,390 L144,340 C116,312 100,262 100,206 C100,140 138,96 200,96 Z" fill="url(#body)"/>`, 400, 600);

const lines = { GK: "#E8A33D", LB: "#3F8CFF", CB: "#3F8CFF", RB: "#3F8CFF", LM: "#2FB67C", CM: "#2FB67C", RM: "#2FB67C", ST: "#E4555A" };
export const positions = Object.keys(lines);

/** A chip with the position's two letters, coloured by the line that it stands in. */
export function positionSvg(position) {
  const colour = lines[position];
  return svg(`<defs>${down("chip", [[0, colour], [1, colour, 0.82]])}</defs>
<rect x="1" y="1" width="88" height="54" rx="17" fill="#0A1220"/>
<rect x="3" y="3" width="84" height="50" rx="15" fill="url(#chip)"/>
<rect x="9" y="6" width="72" height="18" rx="9" fill="#ffffff" fill-opacity="0.16"/>
<text x="45" y="41" text-anchor="middle" font-family="Vazirmatn" font-weight="900" font-size="36" fill="#ffffff">${position}</text>`, 90, 56);
}

/** A soft light to be stretched by nine parts: 60 full inside, then 60 fading away. */
export function glowSvg() {
  const size = 270, border = 120;
  const fade = Array.from({ length: 9 }, (_, i) => [0.5 + i / 16, "#ffffff", (1 - i / 8) ** 2]);
  const side = (id, x1, y1, x2, y2) => `<linearGradient id="${id}" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}">${stops([[0, "#ffffff"], ...fade])}</linearGradient>`;
  const corner = (id, cx, cy) => `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" cx="${cx}" cy="${cy}" r="${border}">${stops([[0, "#ffffff"], ...fade])}</radialGradient>`;
  const far = size - border, inner = size - 2 * border;
  const part = (x, y, width, height, id) => `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="url(#${id})"/>`;
  return svg(`<defs>${side("left", 1, 0, 0, 0)}${side("right", 0, 0, 1, 0)}${side("top", 0, 1, 0, 0)}${side("bottom", 0, 0, 0, 1)}
${corner("a", border, border)}${corner("b", far, border)}${corner("c", border, far)}${corner("d", far, far)}</defs>
${part(0, 0, border, border, "a")}${part(far, 0, border, border, "b")}${part(0, far, border, border, "c")}${part(far, far, border, border, "d")}
${part(0, border, border, inner, "left")}${part(far, border, border, inner, "right")}${part(border, 0, inner, border, "top")}${part(border, far, inner, border, "bottom")}
<rect x="${border}" y="${border}" width="${inner}" height="${inner}" fill="#ffffff"/>`, size, size);
}
