// Draws the first rows of the crowd from behind, 1800 × 760. They are black; only their edges catch the light, in white, so
// that a tint colours it.
import { Sheet, chance, round } from "./drawing.mjs";

/** Head, shoulders, and arms that go up for a goal. */
function fan(sheet, x, y, size, next, fill, grown) {
  const wide = 108 * size, at = (dx, dy) => `${round(x + dx * size)} ${round(y + dy * size)}`;
  const edge = grown ? `stroke="${fill}" stroke-width="${round(6 * size)}"` : "";
  sheet.path(`M${round(x - wide)} 900C${round(x - wide)} ${round(y + 110 * size)} ${at(-88, 84)} ${at(-28, 62)}L${at(-25, 30)}L${at(25, 30)}L${at(28, 62)}C${at(88, 84)} ${round(x + wide)} ${round(y + 110 * size)} ${round(x + wide)} 900Z`, fill, edge);
  sheet.disc(x, y, 44 * size + (grown ? 3 : 0), 53 * size + (grown ? 3 : 0), fill);
  for (const side of [-1, 1]) {
    const mood = next();
    if (mood < 0.42) continue;
    const reach = 150 + next() * 90, lean = 30 + next() * 46;
    const hand = [x + side * lean * size, y - reach * size];
    const arm = `M${at(side * 78, 120)}L${at(side * (96 + lean * 0.3), -10)}L${round(hand[0])} ${round(hand[1])}`;
    sheet.path(arm, "none", `stroke="${fill}" stroke-width="${round(41 * size + (grown ? 6 : 0))}" stroke-linecap="round" stroke-linejoin="round"`);
    sheet.disc(hand[0], hand[1], 25 * size, 27 * size, fill);
    if (mood > 0.8) sheet.add(`<rect x="${round(hand[0] - 24 * size)}" y="${round(hand[1] - 78 * size)}" width="${round(48 * size)}" height="${round(84 * size)}" rx="8" fill="${fill}" transform="rotate(${round(side * 8)} ${round(hand[0])} ${round(hand[1])})"/>`);
  }
}

export function fansSvg() {
  const sheet = new Sheet(1800, 760);
  const rim = sheet.between([0, 0], [1800, 0], [0, "#ffffff", 0.14], [0.3, "#ffffff", 0.6], [0.5, "#ffffff", 0.95], [0.7, "#ffffff", 0.6], [1, "#ffffff", 0.14]);
  for (const [row, [size, y, count]] of [[0.72, 330, 15], [0.9, 430, 12], [1.12, 560, 9]].entries()) {
    const next = chance(101 + row * 37);
    for (let i = 0; i <= count; ++i) {
      const x = (i + (row % 2) * 0.5 + next() * 0.3 - 0.15) * 1800 / count, height = y + next() * 36;
      // The same fan twice: his light, and he himself a little below it.
      const seed = 1 + Math.floor(next() * 1e6);
      sheet.group(`translate(0 ${-3 - row * 2})`, s => fan(s, x, height, size, chance(seed), rim, true));
      fan(sheet, x, height, size, chance(seed), "#000000", false);
    }
  }
  return sheet.svg();
}
