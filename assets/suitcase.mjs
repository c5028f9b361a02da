// Draws an open leather case in two parts, 840 × 600: whoever sells several things at once lets them look out between its lid
// and its front.
import { Sheet, metals } from "./drawing.mjs";

const leather = ["#d98a52", "#a8592a", "#7a3a18", "#3d1a0a"];

export function suitcaseBackSvg() {
  const sheet = new Sheet(840, 600);
  const [light, middle, deep, dark] = leather;
  sheet.solid("M150 60Q152 24 190 24H650Q688 24 690 60L716 400H124Z", sheet.down(middle, deep), 20, 0, dark);
  sheet.path("M182 74Q184 54 206 54H634Q656 54 658 74L680 400H160Z", sheet.down("#5a2812", "#2a1008"), `stroke="${dark}" stroke-width="8"`);
  // Stitches along its edge.
  sheet.path("M140 380L166 66Q168 39 194 39H646Q672 39 674 66L700 380", "none", `stroke="${light}" stroke-width="4" stroke-dasharray="16 12" stroke-opacity="0.8"`);
  for (const x of [250, 546]) sheet.path(`M${x} 26h44v26h-44z`, sheet.across(...metals.gold.slice(1, 4), metals.gold[1]), `stroke="${dark}" stroke-width="6"`);
  return sheet.svg();
}

export function suitcaseFrontSvg() {
  const sheet = new Sheet(840, 600);
  const [light, middle, deep, dark] = leather;
  const gold = sheet.across(metals.gold[1], metals.gold[3], metals.gold[2], metals.gold[3], metals.gold[1]);
  sheet.shade(420, 574, 350, 22, 0.4);
  sheet.solid("M84 338H756L738 540Q736 566 706 566H134Q104 566 102 540Z", sheet.down(light, middle, deep), 20, 0, dark);
  sheet.path("M112 372L126 530Q128 544 144 544H696Q712 544 714 530L728 372", "none", `stroke="${light}" stroke-width="4" stroke-dasharray="16 12" stroke-opacity="0.75"`);
  for (const x of [196, 588]) {
    sheet.path(`M${x} 340h56l-3 226h-50z`, deep, `stroke="${dark}" stroke-width="6"`);
    sheet.rect(x - 6, 396, 68, 56, 10, gold, 8, dark).rect(x + 14, 412, 28, 24, 4, dark);
  }
  sheet.path("M336 410V440Q336 492 388 492H452Q504 492 504 440V410", "none", `stroke="${dark}" stroke-width="40" stroke-linecap="round"`);
  sheet.path("M336 410V440Q336 492 388 492H452Q504 492 504 440V410", "none", `stroke="${light}" stroke-width="22" stroke-linecap="round"`);
  for (const x of [336, 504]) sheet.disc(x, 404, 20, 20, gold, 8, dark);
  sheet.rect(66, 318, 708, 40, 16, gold, 12, dark).gleam("M84 325H756q6 0 6 5t-6 5H84q-6 0 -6 -5t6 -5z", 0.55);
  return sheet.svg();
}
