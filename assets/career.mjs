// Draws what a card's popup tells of a man's career: the paper of his contract, and the shield of his level in layers that lie
// on one another, each 440 × 620 around the outline that all cards are cut to.
import { frame } from "./cards.mjs";
import { Sheet } from "./drawing.mjs";

/** A guilloche, as on banknotes: rings that wind around one another. */
function rosette(x, y, scale) {
  const ring = shift => Array.from({ length: 121 }, (_, i) => {
    const angle = i / 60 * Math.PI, radius = 150 + 62 * Math.sin(6 * angle + shift);
    return `${(x + scale * radius * Math.cos(angle)).toFixed(1)} ${(y + scale * radius * Math.sin(angle)).toFixed(1)}`;
  });
  return Array.from({ length: 5 }, (_, i) => `M${ring(i * Math.PI / 2.5).join("L")}Z`).join("");
}

const shield = draw => {
  const sheet = new Sheet(440, 620, -10, -10);
  draw(sheet);
  return sheet.svg();
};
const edge = (sheet, colour, width) => sheet.path(frame, "none", `stroke="${colour}" stroke-width="${width}" stroke-linejoin="round"`);
const body = (sheet, upper, lower, light, strength) =>
  sheet.path(frame, sheet.down(upper, lower)).path(frame, sheet.round(210, 230, 265, [0, light, strength], [1, light, 0]));

export const career = {
  contract: (() => {
    const sheet = new Sheet(1672, 980);
    sheet.rect(0, 0, 1672, 980, 30, sheet.down("#fffaf0", "#eadfc6"));
    sheet.path(rosette(1180, 430, 1.7), "none", 'stroke="#b98a3a" stroke-opacity="0.15" stroke-width="2.5"');
    sheet.add('<rect x="36" y="36" width="1600" height="908" rx="12" fill="none" stroke="#b98a3a" stroke-opacity="0.6" stroke-width="4"/>');
    return sheet.add('<rect x="50" y="50" width="1572" height="880" rx="8" fill="none" stroke="#b98a3a" stroke-opacity="0.32" stroke-width="2"/>').svg();
  })(),
  // Lifts a face off the gold behind it.
  shade: (() => {
    const sheet = new Sheet(400, 400);
    return sheet.disc(200, 200, 200, 200, sheet.round(200, 200, 200, [0, "#0a1220", 0.62], [0.55, "#0a1220", 0.34], [1, "#0a1220", 0])).svg();
  })(),
  "shield-blue": shield(sheet => body(sheet, "#2b4372", "#0d1626", "#4aa8ff", 0.45)),
  "shield-gold": shield(sheet => body(sheet, "#b9781b", "#3d2407", "#ffe9a8", 0.75)),
  "rim-empty": shield(sheet => edge(edge(sheet, "#0a1220", 34), "#3a4f78", 24)),
  "rim-level": shield(sheet => edge(sheet, sheet.between([26, 582], [394, 38], [0, "#1f7fe0"], [0.6, "#29c7f5"], [1, "#b8f2ff"]), 24)),
  "rim-gain": shield(sheet => edge(sheet, "#a8f4ff", 24)),
  "rim-gold": shield(sheet => edge(edge(sheet, "#2a1500", 34), sheet.between([26, 582], [394, 38], "#f0a826", "#ffe9a8", "#f6c453"), 24)),
};
