// Draws what the squad's cards wear and where they stand. Everything that lies on a card is 420 × 600, the grid of
// cards.mjs. What the game tints is white.
import { frame } from "./cards.mjs";

const svg = (body, width = 420, height = 600, left = 0, top = 0) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${left} ${top} ${width} ${height}" width="${width}" height="${height}">${body}</svg>`;
const stops = list => list.map(([offset, colour, opacity = 1]) => `<stop offset="${offset}" stop-color="${colour}" stop-opacity="${opacity}"/>`).join("");
const around = scale => `transform="translate(${210 - 210 * scale},${302 - 302 * scale}) scale(${scale})"`;
const line = (width, rest = "") => `<path d="${frame}" fill="none" stroke="#ffffff" stroke-width="${width}" stroke-linejoin="round" ${rest}/>`;

/** A light that fades outwards, 40 beyond the card: Qt's SVG cannot blur, so many lines lie on one another. */
const halo = (colour, strength) => svg(Array.from({ length: 11 }, (_, i) =>
  `<path d="${frame}" fill="none" stroke="${colour}" stroke-opacity="${strength}" stroke-width="${14 + i * 6}" stroke-linejoin="round"/>`).join(""), 500, 680, -40, -40);

/** A disc with a white rim and a sign of 100 × 100 in it. */
const disc = (colour, sign) => svg(`<circle cx="60" cy="63" r="54" fill="#04070d" fill-opacity="0.4"/><circle cx="60" cy="58" r="54" fill="#ffffff"/>
<circle cx="60" cy="58" r="47" fill="${colour}"/><g transform="translate(25 23) scale(0.7)">${sign}</g>`, 120, 120);

const orange = "#f07b1d", red = "#e5484d", blue = "#4aa8ff", green = "#27b57a";
const sheet = `<path d="M24,10 H60 L78,28 V84 Q78,90 72,90 H28 Q22,90 22,84 V16 Q22,10 28,10 Z" fill="#ffffff"/><path d="M60,10 L78,28 H64 Q60,28 60,24 Z" fill="#2a1500" fill-opacity="0.35"/>`;
const arrow = `<path d="M50,14 L84,50 H64 V84 H36 V50 H16 Z" fill="#ffffff"/>`;
const shown = (bright, dark) => svg(`<defs><linearGradient id="c" x1="0" y1="0" x2="0.6" y2="1">${stops([[0, bright], [1, dark]])}</linearGradient></defs>
<g transform="rotate(10 60 60)"><rect x="32" y="18" width="62" height="88" rx="10" fill="#04070d" fill-opacity="0.45"/>
<rect x="29" y="12" width="62" height="88" rx="10" fill="url(#c)" stroke="#ffffff" stroke-width="6"/></g>`, 120, 120);

const text = (content, x, y, size, colour) =>
  `<text x="${x}" y="${y}" text-anchor="middle" font-family="Vazirmatn" font-weight="900" font-size="${size}" fill="${colour}">${content}</text>`;

export const squad = {
  // Dark ground behind the rating and under the name, so that both read on silver as well.
  plate: svg(`<defs><radialGradient id="r" gradientUnits="userSpaceOnUse" cx="340" cy="70" r="170">${stops([[0, "#0a1220", 0.72], [0.5, "#0a1220", 0.42], [1, "#0a1220", 0]])}</radialGradient>
<linearGradient id="p" x1="0" y1="0" x2="0" y2="1">${stops([[0, "#0a1220", 0], [0.16, "#0a1220", 0.78], [1, "#0a1220", 0.5]])}</linearGradient></defs>
<path d="M210,32 C260,54 314,60 376,52 L376,300 L170,300 Z" fill="url(#r)"/>
<path d="M42,330 L378,330 L378,446 Q378,482 344,500 L224,565 Q210,572 196,565 L76,500 Q42,482 42,446 Z" fill="url(#p)"/>`),
  corner: svg(`<defs><radialGradient id="r" gradientUnits="userSpaceOnUse" cx="330" cy="76" r="150">${stops([[0, "#0a1220", 0.95], [0.55, "#0a1220", 0.7], [1, "#0a1220", 0]])}</radialGradient></defs>
<path d="M210,32 C260,54 314,60 376,52 L376,300 L170,300 Z" fill="url(#r)"/>`),
  rim: svg(line(13)),
  border: svg(line(9, around(1.085)), 476, 680, -28, -40),
  halo: halo("#ffffff", 0.075),
  lift: halo("#02100c", 0.09).replace("</svg>", `<path d="${frame}" fill="#02100c" fill-opacity="0.5"/></svg>`),
  holder: svg(`<path d="${frame}" fill="#06231d" fill-opacity="0.55"/>${line(7, `stroke-opacity="0.62" stroke-dasharray="30 20" ${around(0.96)}`)}`),
  ground: svg(`<defs><radialGradient id="a" cx="0.5" cy="0.5" r="0.5">${stops([[0, "#02100c", 0.75], [0.5, "#02100c", 0.45], [1, "#02100c", 0]])}</radialGradient></defs><ellipse cx="235" cy="60" rx="235" ry="60" fill="url(#a)"/>`, 470, 120),

  armband: svg(`<defs><linearGradient id="a" x1="0" y1="0" x2="0" y2="1">${stops([[0, "#ffe08a"], [0.5, "#ffb238"], [1, "#e0761a"]])}</linearGradient></defs>
<path d="M8,22 Q75,2 142,22 L136,104 Q75,88 14,104 Z" fill="#2a1500" fill-opacity="0.55" transform="translate(0 8)"/>
<path d="M8,18 Q75,-2 142,18 L136,100 Q75,84 14,100 Z" fill="url(#a)" stroke="#fff4cf" stroke-width="5"/>
<path d="M11,34 Q75,15 139,34 M14,86 Q75,70 136,86" fill="none" stroke="#2a1500" stroke-opacity="0.55" stroke-width="5"/>${text("C", 75, 75, 60, "#2a1500")}`, 150, 116),
  up: svg(arrow, 100, 100),
  down: svg(`<g transform="rotate(180 50 50)">${arrow}</g>`, 100, 100),
  ready: disc(green, arrow),
  "injury-minor": disc(orange, `<g transform="rotate(-40 50 50)"><rect x="6" y="32" width="88" height="36" rx="18" fill="#ffffff"/><rect x="34" y="32" width="32" height="36" fill="#e8a04a" fill-opacity="0.55"/>${[[43, 43], [57, 43], [43, 57], [57, 57]].map(([x, y]) => `<circle cx="${x}" cy="${y}" r="3.6" fill="#7a4a10"/>`).join("")}</g>`),
  "injury-severe": disc(red, `<path d="M38,14 h24 v24 h24 v24 h-24 v24 h-24 v-24 h-24 v-24 h24 Z" fill="#ffffff"/>`),
  "contract-expiring": disc(orange, `${sheet}<path d="M33,42 H66 M33,56 H66 M33,70 H50" stroke="#b4560f" stroke-width="7" stroke-linecap="round"/>`),
  "contract-expired": disc(red, `${sheet}<path d="M37,46 L63,74 M63,46 L37,74" stroke="#c01722" stroke-width="10" stroke-linecap="round"/>`),
  substituted: disc(blue, `<path d="M34,16 V58 M34,16 L20,32 M34,16 L48,32 M66,84 V42 M66,84 L52,68 M66,84 L80,68" stroke="#ffffff" stroke-width="11" stroke-linecap="round" stroke-linejoin="round" fill="none"/>`),
  "card-yellow": shown("#ffe25a", "#f0b400"),
  "card-red": shown("#ff5b60", "#c01722"),

  // A level's badge: the disc inside the ring, and the small shield of the highest level.
  level: svg(`<circle cx="74" cy="74" r="72" fill="#04070d"/><circle cx="74" cy="74" r="52" fill="#0a1220"/>`, 148, 148),
  "level-top": svg(`<defs><linearGradient id="l" x1="0" y1="1" x2="1" y2="0">${stops([[0, "#f0a826"], [0.5, "#ffe9a8"], [1, "#f6c453"]])}</linearGradient></defs>
<path d="${frame}" fill="#0a1220" stroke="#2a1500" stroke-width="62" stroke-linejoin="round"/><path d="${frame}" fill="none" stroke="url(#l)" stroke-width="40" stroke-linejoin="round"/>
<path d="M210,410 L233,460 L288,466 L247,503 L258,557 L210,530 L162,557 L173,503 L132,466 L187,460 Z" fill="#f6c453"/>`, 500, 680, -40, -40),

  // The strip of lit boards behind the far goal.
  boards: svg(`<defs><linearGradient id="b">${stops([[0, green, 0.35], [0.25, blue, 0.55], [0.5, "#ffb238", 0.6], [0.75, green, 0.55], [1, blue, 0.35]])}</linearGradient></defs>
<rect width="1800" height="44" fill="#0a1422"/><rect y="4" width="1800" height="30" fill="url(#b)"/><rect y="36" width="1800" height="8" fill="#04070d"/>`, 1800, 44),
  pitch: pitchSvg(),
};

/** The pitch as its own goalkeeper sees it, 1800 × 2520: 13 mown bands and all lines, narrower towards the far goal. */
function pitchSvg() {
  const far = { y: 40, half: 720 }, near = { y: 2370, half: 1026 };
  /** A point of the pitch on the picture: metres from its middle line, and from the far goal line. */
  const at = (across, down) => {
    const half = 1 / ((1 - down / 105) / far.half + down / 105 / near.half);
    return [900 + across / 34 * half, far.y + (half - far.half) / (near.half - far.half) * (near.y - far.y)];
  };
  const path = points => `<path d="M${points.map(point => point.map(value => value.toFixed(1)).join(",")).join(" L")}" fill="none" stroke="#dffff0" stroke-opacity="0.3" stroke-width="7" stroke-linejoin="round"/>`;
  const box = (half, from, to) => path([at(-half, from), at(-half, to), at(half, to), at(half, from)]);
  const arc = (middle, radius, seen) => path(Array.from({ length: 61 }, (_, i) => [radius * Math.sin(i * Math.PI / 30), middle + radius * Math.cos(i * Math.PI / 30)])
    .filter(([, down]) => seen(down)).sort(([a, b], [c, d]) => middle === 52.5 ? 0 : a - c).map(([across, down]) => at(across, down)));
  const bands = Array.from({ length: 7 }, (_, i) => {
    const [top, bottom] = [i * 2, i * 2 + 1].map(band => at(0, band * 105 / 13)[1]);
    return `<rect y="${(i ? top : 0).toFixed(1)}" width="1800" height="${(bottom - (i ? top : 0)).toFixed(1)}" fill="#5cf0b0" fill-opacity="0.075"/>`;
  }).join("");
  return svg(`<defs><linearGradient id="g" x1="0" y1="0" x2="0" y2="1">${stops([[0, "#0f5a43"], [0.3, "#147a56"], [0.7, "#0f6147"], [1, "#0a3f32"]])}</linearGradient>
<radialGradient id="s" gradientUnits="userSpaceOnUse" cx="900" cy="900" r="1300">${stops([[0, "#8dffcf", 0.2], [0.5, "#8dffcf", 0.07], [1, "#8dffcf", 0]])}</radialGradient>
<linearGradient id="v" x1="0" y1="0" x2="1" y2="0">${stops([[0, "#04140f", 0.5], [0.2, "#04140f", 0], [0.8, "#04140f", 0], [1, "#04140f", 0.5]])}</linearGradient></defs>
<rect width="1800" height="2520" fill="url(#g)"/>${bands}
<path d="M-60,0 L240,0 L1500,1500 L700,1900 Z M1860,0 L1560,0 L300,1500 L1100,1900 Z" fill="#cfe9ff" fill-opacity="0.035"/>
<rect width="1800" height="2520" fill="url(#s)"/><rect width="1800" height="2520" fill="url(#v)"/>
${box(34, 0, 105)}${path([at(-34, 0), at(34, 0)])}${path([at(-34, 52.5), at(34, 52.5)])}${arc(52.5, 9.15, () => true)}
${box(20.15, 0, 16.5)}${box(9.16, 0, 5.5)}${arc(11, 9.15, down => down >= 16.5)}
${box(20.15, 105, 88.5)}${box(9.16, 105, 99.5)}${arc(94, 9.15, down => down <= 88.5)}`, 1800, 2520);
}
