// Draws what stands on the stage when a pack is opened, by name: the card before one knows who is on it (420 × 600), the one
// for a player whom the club has already, light that slides over both and around them, and the bar for a player's emblems (1060 × 250).
import { frame } from "./cards.mjs";
import { Sheet, chance, mixed } from "./drawing.mjs";

const scaled = scale => `transform="translate(${+(210 - 210 * scale).toFixed(1)} ${+(302 - 302 * scale).toFixed(1)}) scale(${scale})"`;

/** Planes like those of a cut stone, all from one point to the frame. */
function facets(sheet, [x, y], light, dark, strength) {
  const rim = [[210, 586], [64, 512], [34, 488], [26, 448], [26, 330], [26, 190], [26, 60], [36, 38], [98, 42], [160, 34], [210, 14], [262, 34], [322, 42], [384, 38], [394, 60], [394, 190], [394, 330], [394, 448], [386, 488], [356, 512]];
  const next = chance(17);
  sheet.group(scaled(0.915).slice(11, -1), s => rim.forEach((from, i) => {
    const to = rim[(i + 1) % rim.length];
    s.path(`M${x} ${y}L${from.join(" ")}L${to.join(" ")}Z`, next() < 0.5 ? light : dark, `fill-opacity="${+(0.02 + next() * strength).toFixed(3)}"`);
  }));
}

const goldRim = ["#ffe9b0", "#c98f34", "#51371a", "#ffe2a0", "#a06d22", "#3c2710"];

/** A man against violet light: all that one knows of him is that he is there. Below, three sockets wait for his emblems. */
function darkCard() {
  const sheet = new Sheet(420, 600);
  sheet.path(frame, "#05060f").path(frame, sheet.between([0, 0], [420, 600], ...goldRim), scaled(0.985));
  sheet.path(frame, "#05060f", scaled(0.952)).path(frame, sheet.between([0, 0], [0, 600], "#2b2263", "#16113b", "#07061a"), scaled(0.94));
  facets(sheet, [210, 250], "#9a8cff", "#000000", 0.18);
  sheet.path(frame, sheet.round(210, 225, 260, [0, "#8d78ff", 0.5], [0.5, "#6a5be0", 0.16], [1, "#6a7cff", 0]), scaled(0.94));
  const edge = sheet.between([0, 90], [0, 590], [0, "#c4b2ff"], [0.6, "#a48cff"], [1, "#a48cff", 0]);
  const line = "M398 590L398 530C392 470 362 442 306 428C276 420 256 412 256 390L256 340C284 312 300 262 300 206C300 140 262 96 200 96C138 96 100 140 100 206C100 262 116 312 144 340L144 390C144 412 124 420 94 428C38 442 8 470 2 530L2 590";
  sheet.group("translate(86 66) scale(0.62)", s => {
    // Qt's SVG cannot blur: many faint lines, each narrower than the last.
    for (const [width, strength] of [[70, 0.03], [58, 0.035], [47, 0.04], [37, 0.05], [28, 0.065], [20, 0.085], [13, 0.14], [7, 0.5]])
      s.path(line, "none", `stroke="${edge}" stroke-opacity="${strength}" stroke-width="${width}"`);
    s.path(line + "L0 600L400 600Z", s.between([0, 90], [0, 600], [0, "#1d1646"], [0.35, "#0c0824"], [1, "#05040f"]));
  });
  sheet.path(frame, sheet.between([0, 330], [0, 560], [0, "#05040f", 0], [0.3, "#05040f", 0.6], [1, "#05040f", 0.88]), scaled(0.94));
  sheet.path(frame, "none", `stroke="#d7b067" stroke-opacity="0.5" stroke-width="2" ${scaled(0.89)}`);
  for (const x of [106.7, 210, 313.3]) sheet.add(`<circle cx="${x}" cy="451" r="44.5" fill="#04040c" fill-opacity="0.75" stroke="#d7b067" stroke-opacity="0.6" stroke-width="1.6"/>`);
  return sheet.svg();
}

/** Blue and rich, never grey: it is still a gift. */
function giftCard() {
  const sheet = new Sheet(420, 600);
  sheet.path(frame, "#3a2206").path(frame, sheet.between([0, 0], [420, 600], "#fff3b8", "#f3b83c", "#a86a0e", "#fff3b8", "#f3b83c", "#a86a0e"), scaled(0.985));
  sheet.path(frame, "#3a2206", scaled(0.935)).path(frame, sheet.between([0, 0], [0, 600], "#3f86ea", "#1c4aa8", "#0a1c4c"), scaled(0.92));
  facets(sheet, [210, 230], "#cfe6ff", "#04102e", 0.2);
  sheet.path(frame, sheet.round(210, 190, 220, [0, "#e6f4ff", 0.75], [0.5, "#8cc4ff", 0.25], [1, "#5fa8ff", 0]), scaled(0.92));
  sheet.path(frame, sheet.between([0, 380], [0, 480], [0, "#06122e", 0], [1, "#06122e", 0.88]), scaled(0.92));
  return sheet.svg();
}

const sheen = () => {
  const sheet = new Sheet(420, 600);
  return sheet.path(frame, sheet.between([60, 60], [360, 540], [0, "#dfe6ff", 0], [0.34, "#dfe6ff", 0], [0.47, "#ffffff", 0.5], [0.53, "#ffffff", 0.5], [0.66, "#dfe6ff", 0], [1, "#dfe6ff", 0]), scaled(0.94)).svg();
};

function bar() {
  const sheet = new Sheet(1060, 250);
  const rim = sheet.between([0, 0], [1060, 250], "#fff0b4", "#c08a32", "#ffe9a8", "#a8742a", "#ffe9a8");
  sheet.rect(2, 2, 1056, 246, 98, rim).rect(9, 9, 1042, 232, 91, "#05060f").rect(12, 12, 1036, 226, 88, sheet.down("#262c56", "#10142e", "#080a18"));
  for (const x of [230, 530, 830]) sheet.add(`<circle cx="${x}" cy="125" r="95" fill="#04040c" fill-opacity="0.7" stroke="#d7b067" stroke-opacity="0.6" stroke-width="4"/>`);
  return sheet.svg();
}

/** Light around a card, with 90 of air on every side. Qt's SVG cannot blur: many lines, each narrower and a little brighter. */
function rim(outer, inner, core) {
  const sheet = new Sheet(600, 780, -90, -90);
  const reach = 84, steps = 30;
  let former = 0;
  for (let i = 1; i <= steps; ++i) {
    const share = i / steps, strength = 0.96 * share ** 2.3;
    const colour = share < 0.7 ? mixed(outer, inner, share / 0.7) : mixed(inner, core, (share - 0.7) / 0.3);
    sheet.path(frame, "none", `stroke="${colour}" stroke-opacity="${+(1 - (1 - strength) / (1 - former)).toFixed(4)}" stroke-width="${+(2 * reach * (1 - share) + 6).toFixed(1)}" stroke-linejoin="round"`);
    former = strength;
  }
  return sheet.svg();
}

export const walkout = { "dark-card": darkCard(), "gift-card": giftCard(), sheen: sheen(), bar: bar(),
  "rim-gold": rim("#e0661a", "#ffb238", "#fff2d9"), "rim-silver": rim("#2f6fd8", "#8cc7ff", "#f0faff"), "rim-bronze": rim("#c8351f", "#ff8047", "#ffebd6") };
