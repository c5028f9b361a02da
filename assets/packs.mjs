// Draws the wrappers of packs, 480 × 640, told apart by their outline first:
//   packSvg("youth")
// One drawing serves many packs: whoever sells one puts its colours in for "@light" and so on, and the inside of an icon
// without a colour of its own for "@emblem".
import { Sheet, chance, round } from "./drawing.mjs";

const left = 44, right = 436, top = 30, bottom = 610, wide = right - left;

/** How the foil is cut, from the left end of an edge to its right one; `y` grows into the pack. */
const cuts = {
  youth: () => Array.from({ length: 9 }, () => `q${round(wide / 18)} -24 ${round(wide / 9)} 0`).join(""),
  pros: () => `l34 -14h${wide - 68}l34 14`,
  champions: () => `q${wide * 0.18} 26 ${wide * 0.26} 10q${wide * 0.12} -8 ${wide * 0.24} -26q${wide * 0.12} 18 ${wide * 0.24} 26q${wide * 0.08} 16 ${wide * 0.26} -10`,
  stars: () => `q${wide * 0.3} -2 ${wide / 2} -22q${wide * 0.2} 20 ${wide / 2} 22`,
  daily: () => Array.from({ length: 26 }, () => `l${round(wide / 52)} -10l${round(wide / 52)} 10`).join(""),
  prize: () => `q0 -18 20 -18h${wide - 40}q20 0 20 18`,
};
export const wrappers = Object.keys(cuts);

/** The lower edge is the upper one, mirrored. */
function outline(shape) {
  const edge = cuts[shape]();
  const flipped = edge.replace(/([a-z])([^a-z]*)/g, (_, command, numbers) => {
    const values = numbers.trim().split(/[\s,]+|(?<=\d)(?=-)/).filter(Boolean).map(Number);
    return command === "h" ? `h${-values[0]}` : command + values.map(value => -value).join(" ");
  });
  return `M${left} ${top}${edge}Q${right - 12} 320 ${right} ${bottom}${flipped}Q${left + 12} 320 ${left} ${top}Z`;
}

const patterns = {
  youth: sheet => { for (let x = 64; x < 410; x += 58) sheet.path(`M${x} 78H${x + 28}V560H${x}Z`, "#ffffff", 'fill-opacity="0.09"'); },
  pros: sheet => { for (const [x, w] of [[60, 30], [130, 60], [232, 18], [300, 80]]) sheet.path(`M${x + 40} 78H${x + 40 + w * 0.9}L${Math.max(x + w - 40, 58)} 420H${Math.max(x - 40, 58)}Z`, "#ffffff", 'fill-opacity="0.12"'); },
  champions: sheet => {
    for (let i = 0; i < 12; ++i) {
      const at = angle => { const x = Math.cos(angle), y = Math.sin(angle), reach = Math.min(182 / Math.abs(x), (y < 0 ? 186 : 288) / Math.abs(y)); return `${round(240 + x * reach)} ${round(266 + y * reach)}`; };
      sheet.path(`M240 266L${at(i * Math.PI / 6)}L${at(i * Math.PI / 6 + 0.24)}Z`, "#ffffff", 'fill-opacity="0.13"');
    }
  },
  stars: sheet => {
    const next = chance(23);
    for (let y = 78; y < 440; y += 72)
      for (let x = 58; x < 400; x += 73) {
        const [a, b] = [next() * 40, next() * 40];
        sheet.path(`M${x} ${y}L${round(x + 73)} ${round(y + a / 3)}L${round(x + 30 + b)} ${round(y + 72)}Z`, ["#ffffff", "#8ff0ff", "#ff9df2"][Math.floor(next() * 3)], `fill-opacity="${round(10 * (0.12 + next() * 0.2)) / 10 || 0.1}"`);
      }
  },
  daily: sheet => { for (let row = 0; row < 12; ++row) for (let x = 66 + (row % 2) * 16; x < 420; x += 32) sheet.disc(x, 92 + row * 32, 5, 5, "#00000018"); },
  prize: sheet => { for (let i = -6; i < 9; ++i) for (const lean of [1, -1]) { const x = 240 + (i - 1) * 46; const a = Math.max(58, Math.min(422, x)), b = Math.max(58, Math.min(422, x + lean * 300)); if (a !== b) sheet.line(`M${a} ${round(78 + Math.abs(a - x) * 1.2)}L${b} ${round(78 + Math.abs(b - x) * 1.2)}`, "@trim", 1.6, 0.3); } },
};

/** The band behind the stars: its upper edge. */
const bands = { youth: "M50 480Q240 428 430 480", pros: "M50 484L430 432", champions: "M50 438L240 492L430 438", stars: "M50 470L240 428L430 470", daily: "M50 462H430", prize: "M50 462H430" };

export function packSvg(shape) {
  const sheet = new Sheet(480, 640);
  const body = outline(shape);
  sheet.path(body, "#000000", 'fill-opacity="0.3" transform="translate(0 12)"').path(body, "@dark", 'stroke="@dark" stroke-width="13" stroke-linejoin="round"');
  sheet.path(body, sheet.slanted([0, "@shine"], [0.3, "@light"], [0.65, "@middle"], [1, "@deep"]));
  patterns[shape](sheet);
  sheet.add(`<circle cx="240" cy="262" r="186" fill="${sheet.round(240, 262, 186, [0, "#ffffff", 0.62], [0.5, "#ffffff", 0.22], [1, "#ffffff", 0])}"/>`);
  sheet.path(`${bands[shape]}V566H50Z`, sheet.down("@deep", "@dark")).path(bands[shape], "none", `stroke="${sheet.across("@trimDeep", "@trim", "#ffffff", "@trim", "@trimDeep")}" stroke-width="6"`);

  // Sealed above and below, with creases that run out of the seam.
  const next = chance(9);
  for (const [y, way] of [[76, 1], [564, -1]]) {
    const seal = way > 0 ? `M52 40H428V76H52Z` : `M52 564H428V600H52Z`;
    sheet.path(seal, "#000000", 'fill-opacity="0.16"');
    const ribs = [];
    for (let x = 58; x < 426; x += 12) ribs.push(`M${x} ${way > 0 ? 36 : 566}v36`);
    sheet.path(ribs.join(""), "none", 'stroke="#ffffff" stroke-opacity="0.26" stroke-width="4"').line(`M52 ${y}H428`, "@dark", 3, 0.7);
    for (let i = 0; i < 7; ++i) {
      const x = 66 + i * 54 + next() * 20, long = 26 + next() * 60;
      sheet.path(`M${round(x)} ${y}l9 0l${round(-4 + next() * 8)} ${round(way * long)}Z`, i % 2 ? "#000000" : "#ffffff", `fill-opacity="${i % 2 ? 0.2 : 0.4}"`);
    }
  }
  // Light looks out under the upper seal: that is why one wants to tear it.
  sheet.path("M70 78H410L360 92H120Z", sheet.across([0, "#fff3c4", 0], [0.5, "#fffbe6", 1], [1, "#fff3c4", 0]));
  sheet.path(body, sheet.across([0, "#000000", 0.42], [0.07, "#ffffff", 0.34], [0.16, "#ffffff", 0], [0.86, "#000000", 0], [1, "#000000", 0.45]));
  sheet.gleam("M84 84H128L102 556H66Z", 0.14);

  const face = sheet.between([0, 0], [0, 512], [0, "#ffffff"], [0.44, "@trim"], [0.5, "@trimDeep"], [0.56, "@trim"], [1, "#ffffff"]);
  const emblem = (y, paint) => sheet.add(`<g transform="translate(99 ${122 + y}) scale(0.55)" ${paint}>@emblem</g>`);
  for (const y of [14, 9, 4, 0]) emblem(y, 'fill="@dark" stroke="@dark" stroke-width="42" stroke-linejoin="round"');
  emblem(0, `fill="${face}"`);
  return sheet.svg();
}
