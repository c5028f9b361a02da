// Draws where a pack's card is revealed, 1800 × 3900, in cool greys that take the colour of the card: revealSvg(); the
// shadow that a floating thing throws on the ground: shadeSvg(); and the finger that shows how a pack is opened:
// fingerSvg(iconBody).
import { Sheet, chance, ink, round } from "./drawing.mjs";

const middle = [900, 1850];

export function revealSvg() {
  const sheet = new Sheet(1800, 3900);
  const [x, y] = middle;
  sheet.rect(0, 0, 1800, 3900, 0, sheet.round(x, y, 2300, [0, "#f4f7ff"], [0.2, "#c3cee6"], [0.42, "#7c8cad"], [0.7, "#445271"], [1, "#28324a"]));
  // Uneven rays, light and dark, that end in the night.
  const next = chance(41);
  const [light, dark] = ["#ffffff", "#060b16"].map((colour, i) => sheet.round(x, y, 2150, [0, colour, i ? 0 : 0.5], [0.25, colour, i ? 0.26 : 0.34], [0.6, colour, i ? 0.3 : 0.16], [1, colour, 0]));
  const count = 26;
  for (let i = 0; i < count; ++i) {
    const from = 2 * Math.PI * (i + 0.3 * next()) / count, wide = 2 * Math.PI / count * (0.3 + 0.3 * next());
    const at = angle => `${round(x + Math.cos(angle) * 2400)} ${round(y + Math.sin(angle) * 2400)}`;
    sheet.path(`M${x} ${y}L${at(from)}L${at(from + wide)}Z`, i % 3 === 1 ? dark : light);
  }
  sheet.rect(0, 0, 1800, 900, 0, sheet.down([0, "#0a0f1a", 0.5], [1, "#0a0f1a", 0]));
  sheet.rect(0, 2700, 1800, 1200, 0, sheet.down([0, "#0a0f1a", 0], [1, "#0a0f1a", 0.6]));
  return sheet.svg();
}

export function shadeSvg() {
  const sheet = new Sheet(800, 160);
  return sheet.add(`<g transform="scale(1 0.2)"><circle cx="400" cy="400" r="400" fill="${sheet.round(400, 400, 400, [0, "#000000", 0.85], [0.45, "#000000", 0.5], [1, "#000000", 0])}"/></g>`).svg();
}

export function fingerSvg(iconBody) {
  const sheet = new Sheet(512, 512, -24, -24);
  const hand = paint => `<g transform="scale(0.9)" ${paint}>${iconBody("click").replaceAll(' fill="currentColor"', "").replaceAll('fill="currentColor" ', "")}</g>`;
  return sheet.add(hand(`fill="${ink}" stroke="${ink}" stroke-width="44" stroke-linejoin="round"`)).add(hand('fill="#ffffff"')).svg();
}
