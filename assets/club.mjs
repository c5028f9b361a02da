// Draws the kits and logos that a club can choose, by the ids that the server knows them by:
//   kitSvg(5), logoSvg(2, name => "<path …/>")
// Qt's SVG cannot clip, so every pattern is a shape that ends at the shirt's own lines.

/** Primary and secondary colour, and how the two meet on the shirt. */
export const kits = {
  1: ["#1E5AD9", "#FFFFFF", stripes(4)],
  2: ["#D92E2E", "#FFFFFF", band(238, 318)],
  3: ["#2EA84F", "#0B2A18", half],
  4: ["#E0A21A", "#2A230B", sash],
  5: ["#7A2ED9", "#FFFFFF", stripes(1)],
  6: ["#159999", "#06322F", () => ""],
  7: ["#D9457A", "#2A0B18", shirt => [170, 250, 330, 410].map(y => band(y, y + 40)(shirt)).join("")],
  8: ["#3A3A3A", "#FFFFFF", pinstripes],
  9: ["#E06A17", "#2A1406", chevron],
};
/** Darkened sleeves make the plain kit more than one colour. */
const colouredSleeves = new Set([3, 6, 9]);

export const logos = {
  1: ["lion", "#1E5AD9", "#0B2556", "#FFD65A", "shield"],
  2: ["eagle-emblem", "#C62F3B", "#5E0F1A", "#FFFFFF", "round"],
  3: ["wolf-head", "#3C4A5E", "#141C28", "#8FE3FF", "pointed"],
  4: ["hawk-emblem", "#0F8F6B", "#053B2E", "#FFE9A8", "shield"],
  5: ["tiger-head", "#F08A1C", "#6B2C00", "#1C1206", "round"],
  6: ["horse-head", "#7A2ED9", "#2E0C5C", "#F3E6FF", "pointed"],
  7: ["heraldic-sun", "#F2B705", "#8A5200", "#7A1420", "round", 0.76],
  8: ["griffin-symbol", "#159999", "#06322F", "#FFFFFF", "shield"],
  9: ["mountains", "#2F6FB0", "#0C2A4A", "#FFFFFF", "pointed"],
};

// The shirt's body: shoulders fall from the collar to the sleeve, the sides run down to the hem.
const left = 146, right = 366, neckLeft = 204, neckRight = 308, top = 74, shoulder = 108, hem = 452;
/** Where the shirt begins above a point of the hem. */
function topAt(x) {
  if (x < neckLeft) return top + (shoulder - top) * (neckLeft - x) / (neckLeft - left + 20);
  if (x > neckRight) return top + (shoulder - top) * (x - neckRight) / (right + 20 - neckRight);
  const across = (x - neckLeft) / (neckRight - neckLeft) * 2 - 1;
  return top + 44 * (1 - across * across);
}
/** A strip of the body between two lines from top to hem. */
function strip(from, to, colour) {
  const steps = Array.from({ length: 9 }, (_, i) => from + (to - from) * i / 8);
  const points = [...steps.map(x => `${x.toFixed(1)},${topAt(x).toFixed(1)}`), `${to},${hem}`, `${from},${hem}`];
  return `<polygon points="${points.join(" ")}" fill="${colour}"/>`;
}
function stripes(count) {
  return ([, second]) => {
    const width = (right - left) / (2 * count + 1);
    return Array.from({ length: count }, (_, i) => strip(left + width * (2 * i + 1), left + width * (2 * i + 2), second)).join("");
  };
}
function pinstripes([, second]) {
  return Array.from({ length: 7 }, (_, i) => strip(left + 24 + i * 28, left + 28 + i * 28, second)).join("");
}
function band(from, to) {
  return ([, second]) => `<rect x="${left}" y="${from}" width="${right - left}" height="${to - from}" fill="${second}"/>`;
}
function half([, second]) {
  return strip((left + right) / 2, right, second);
}
function sash([, second]) {
  return `<polygon points="${left},150 ${left},236 ${right},420 ${right},334" fill="${second}"/>`;
}
function chevron([, second]) {
  return `<polygon points="${left},190 256,290 ${right},190 ${right},246 256,346 ${left},246" fill="${second}"/>`;
}

const body = `M${neckLeft},${top} Q256,${top + 88} ${neckRight},${top} L${right + 20},${shoulder} L${right},210 L${right},${hem} Q256,${hem + 16} ${left},${hem} L${left},210 L${left - 20},${shoulder} Z`;
const onSide = side => value => (side < 0 ? value : 512 - value);
function sleeveOutline(side) {
  const x = onSide(side);
  return `M${x(neckLeft - 16)},${top + 10} Q${x(104)},${top + 26} ${x(82)},${top + 62} L${x(30)},222 L${x(98)},258 L${x(left)},188 Z`;
}

/** A white silhouette, a little wider than any shirt: tinted, it is a rim in the team's colour. */
export function kitStrokeSvg() {
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 512 512"><path d="${sleeveOutline(-1)} ${sleeveOutline(1)} ${body}" fill="#ffffff" stroke="#ffffff" stroke-width="26" stroke-linejoin="round"/></svg>`;
}

/** A shirt that nobody has chosen yet. */
export const blankKitSvg = () => kitSvg(0, ["#4D618A", "#8FA0BD", () => ""]);

export function kitSvg(id, [first, second, pattern] = kits[id]) {
  const sleeves = colouredSleeves.has(Number(id)) ? second : first;
  const cuffs = sleeves === first ? second : first;
  const sleeve = side => {
    const x = onSide(side);
    const outline = sleeveOutline(side);
    const cuff = `M${x(30)},222 L${x(98)},258 L${x(107)},240 L${x(39)},204 Z`;
    return `<path d="${outline}" fill="${sleeves}"/><path d="${cuff}" fill="${cuffs}"/>` +
      `<path d="${outline}" fill="url(#fold)"/><path d="${outline}" fill="none" stroke="#000000" stroke-opacity="0.35" stroke-width="5" stroke-linejoin="round"/>`;
  };
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 512 512"><defs>
<linearGradient id="fold" x1="0" y1="0" x2="1" y2="0"><stop offset="0" stop-color="#000000" stop-opacity="0.28"/><stop offset="0.3" stop-color="#ffffff" stop-opacity="0.16"/><stop offset="0.62" stop-color="#000000" stop-opacity="0"/><stop offset="1" stop-color="#000000" stop-opacity="0.32"/></linearGradient>
</defs>${sleeve(-1)}${sleeve(1)}
<path d="${body}" fill="${first}"/>${pattern([first, second])}
<path d="${body}" fill="url(#fold)"/>
<path d="M${neckLeft},${top} Q256,${top + 88} ${neckRight},${top}" fill="none" stroke="${second}" stroke-width="16" stroke-linecap="round"/>
<path d="${body}" fill="none" stroke="#000000" stroke-opacity="0.35" stroke-width="5" stroke-linejoin="round"/>
</svg>`;
}

const outlines = {
  shield: "M256,26 L446,80 L446,254 Q446,404 256,488 Q66,404 66,254 L66,80 Z",
  pointed: "M256,22 L462,96 L424,340 L256,490 L88,340 L50,96 Z",
  round: "M256,28 A228,228 0 1 1 255,28 Z",
};

/** The crest of a club that is not known, or whose own has not come yet. */
export const blankLogoSvg = iconBody => logoSvg(0, iconBody, ["soccer-ball", "#5c7199", "#1c2942", "#b9c7de", "shield"]);

export function logoSvg(id, iconBody, [icon, light, dark, emblem, form, size = 0.58] = logos[id]) {
  const outline = outlines[form];
  const around = scale => `transform="translate(${256 - 256 * scale},${256 - 256 * scale}) scale(${scale})"`;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 512 512"><defs>
<linearGradient id="field" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient>
</defs><path d="${outline}" fill="${dark}"/>
<path d="${outline}" fill="${emblem}" ${around(0.94)}/><path d="${outline}" fill="url(#field)" ${around(0.87)}/>
<g transform="translate(256,250) scale(${size}) translate(-256,-256)">${iconBody(icon).replaceAll("currentColor", emblem)}</g>
</svg>`;
}
