// Draws cups in three metals, 800 × 1000, and what they stand on: a plinth in the light and the winners' podium.
//   cupSvg("silver"), plinthSvg("gold"), podiumSvg()
import { Sheet, ink, metals } from "./drawing.mjs";

const lights = { green: ["#eafff5", "#8ff0c4", "#35d694"], gold: ["#fffbe6", "#ffe9a6", "#ffb238"], blue: ["#eef7ff", "#a8d4ff", "#4aa8ff"] };
export const plinths = Object.keys(lights);

/** Bowl and stem, half of a turned profile, and the handle on its side. */
const shapes = {
  gold: { rim: [232, 130, 36], bowl: "C632 330 576 500 464 590C446 606 436 630 440 668", back: "C364 630 354 606 336 590C224 500 168 330 168 130", handle: "M614 196C792 120 792 420 550 476", star: [400, 330, 92] },
  silver: { rim: [258, 190, 38], bowl: "C650 340 570 480 460 560C444 590 436 620 440 668", back: "C364 620 356 590 340 560C230 480 150 340 142 190", handle: "M640 250C800 200 760 430 590 450", star: [400, 350, 78] },
  bronze: { rim: [206, 140, 34], bowl: "C612 330 596 500 470 596C448 614 436 634 440 668", back: "C364 634 352 614 330 596C204 500 188 330 194 140", handle: "M600 200C760 160 760 440 566 480", star: [400, 330, 84] },
};

export function cupSvg(name) {
  const metal = metals[name], [dark, deep, middle, light, shine] = metal;
  const { rim: [wide, top, flat], bowl, back, handle, star } = shapes[name];
  const sheet = new Sheet(800, 1000);
  const turned = sheet.turned(metal);
  for (const side of ["", 'transform="translate(800 0) scale(-1 1)"']) {
    const stroke = (colour, width) => `stroke="${colour}" stroke-width="${width}" stroke-linecap="round" ${side}`;
    sheet.path(handle, "none", stroke(ink, 66)).path(handle, "none", stroke(sheet.down(light, middle, deep), 44));
    sheet.add(`<g ${side}><path d="${handle}" fill="none" stroke="${shine}" stroke-opacity="0.75" stroke-width="9" stroke-linecap="round" transform="translate(-6 -8)"/></g>`);
  }
  const foot = "C444 740 496 792 562 812L238 812C304 792 356 740 360 668";
  const body = `M${400 + wide} ${top}${bowl}${foot}${back}Z`;
  sheet.solid(body, turned).disc(400, top, wide, flat, ink, 24);
  sheet.path(body, turned).path(body, sheet.down([0, dark, 0], [0.5, dark, 0], [0.72, dark, 0.4], [1, dark, 0.4]));
  sheet.disc(400, top, wide, flat, turned).disc(400, top + 3, wide - 20, flat - 11, sheet.across(dark, deep, middle));
  faceted(sheet, star, middle, dark, shine);
  sheet.path(`M440 668${foot}Z`, turned).path(`M440 668${foot}Z`, dark, 'fill-opacity="0.18"').disc(400, 668, 70, 26, turned, 12);

  // A dark foot with a plate for the name.
  const base = sheet.across([0, "#0b1424"], [0.35, "#34507f"], [0.6, "#1b2c4b"], [1, "#070d18"]);
  sheet.solid("M214 858L200 948a200 42 0 0 0 400 0L586 858a186 38 0 0 0 -372 0z", ink).path("M214 858L200 948a200 42 0 0 0 400 0L586 858z", base);
  sheet.disc(400, 858, 186, 36, "#2b436f").shade(400, 840, 172, 34, 0.55);
  sheet.path("M238 806v22a162 34 0 0 0 324 0v-22z", turned, `stroke="${ink}" stroke-width="11" stroke-linejoin="round"`);
  sheet.path("M238 806a162 34 0 0 0 324 0", "none", `stroke="${shine}" stroke-width="6" stroke-opacity="0.8"`);
  return sheet.path("M300 912q100 22 200 0v44q-100 22 -200 0z", turned, `stroke="${ink}" stroke-width="7"`).svg();
}

/** A star of which every point has a bright and a dark side. */
function faceted(sheet, [x, y, radius], middle, dark, shine) {
  const at = (i, r) => [x + Math.cos(Math.PI * (i / 5 - 0.5)) * r, y + Math.sin(Math.PI * (i / 5 - 0.5)) * r].map(Math.round).join(" ");
  sheet.star(x, y, radius, middle, 16, dark);
  for (let i = 0; i < 10; i += 2) sheet.path(`M${x} ${y}L${at(i, radius)}L${at(i + 1, radius * 0.52)}Z`, shine, 'fill-opacity="0.85"');
}

/** 1700 × 820; what stands on it has its foot at (850, 150). */
export function plinthSvg(name) {
  const [white, light, colour] = lights[name];
  const sheet = new Sheet(1700, 820);
  const pool = (x, y, rx, ry, ...tones) => sheet.add(`<g transform="translate(${x} ${y}) scale(${rx} ${ry})"><circle r="1" fill="${sheet.round(0, 0, 1, ...tones)}"/></g>`);
  const line = sheet.across([0, colour, 0.1], [0.5, light], [1, colour, 0.1]);
  pool(850, 560, 850, 250, [0, light, 0.6], [0.3, colour, 0.34], [0.65, colour, 0.11], [1, colour, 0]);
  sheet.shade(850, 560, 560, 150, 0.6);
  sheet.path("M340 470v66a510 122 0 0 0 1020 0v-66z", sheet.across("#0a1322", "#243a60", "#0a1322")).path("M340 536a510 122 0 0 0 1020 0", "none", `stroke="${line}" stroke-width="8"`);
  sheet.disc(850, 470, 510, 122, "#1c3052").add('<ellipse cx="850" cy="470" rx="510" ry="122" fill="none" stroke="#6f8fc4" stroke-opacity="0.5" stroke-width="4"/>').shade(850, 478, 452, 104, 0.55);
  const drum = "M420 150v310a430 98 0 0 0 860 0v-310z";
  sheet.path(drum, sheet.across([0, "#0b1526"], [0.18, "#1b2d4c"], [0.5, "#2f4977"], [0.82, "#1b2d4c"], [1, "#0b1526"]));
  sheet.path(drum, sheet.down([0, "#050b16", 0], [0.55, "#050b16", 0.15], [1, "#050b16", 0.72]));
  sheet.path("M420 176a430 98 0 0 0 860 0", "none", `stroke="${line}" stroke-width="9"`).path("M420 440a430 98 0 0 0 860 0", "none", `stroke="${line}" stroke-width="5" stroke-opacity="0.6"`);
  sheet.disc(850, 150, 430, 98, "#15294a");
  pool(850, 150, 400, 88, [0, white, 0.95], [0.35, light, 0.75], [0.75, colour, 0.35], [1, colour, 0.12]);
  return sheet.add(`<ellipse cx="850" cy="150" rx="430" ry="98" fill="none" stroke="${light}" stroke-width="5" stroke-opacity="0.9"/>`).svg();
}

/** 1700 × 900. The first stands at (850, 268), the second where reading starts at (1350, 388), the third at (350, 468). */
export function podiumSvg() {
  const sheet = new Sheet(1700, 900);
  sheet.add(`<g transform="translate(850 770) scale(850 130)"><circle r="1" fill="${sheet.round(0, 0, 1, [0, "#ffe9b0", 0.55], [0.35, "#ffb238", 0.26], [0.7, "#27b57a", 0.12], [1, "#27b57a", 0])}"/></g>`).shade(850, 800, 800, 64, 0.6);
  const step = (from, to, y, lean, colours) => {
    const [left, right] = lean;
    sheet.solid(`M${from} 790V${y}L${from + left} ${y - 64}H${to - right}L${to} ${y}V790Z`, "#070e1a", 18, 0, "#070e1a");
    sheet.path(`M${from} ${y}H${to}L${to - right} ${y - 64}H${from + left}Z`, sheet.down(...colours));
    sheet.rect(from, y, to - from, 790 - y, 0, sheet.down("#2f4a7a", "#101c33")).rect(from, y, to - from, 16, 0, colours[1]);
    sheet.path(`M${from} ${y + 16}h${(to - from) * 0.16}V790H${from}Z`, "#ffffff", 'fill-opacity="0.05"');
  };
  step(110, 590, 500, [60, 0], ["#ffdcc0", "#c47a4a"]);
  step(1110, 1590, 420, [0, 60], ["#ffffff", "#a9bad0"]);
  step(590, 1110, 300, [34, 34], ["#fff0b8", "#f0a52c"]);
  return sheet.svg();
}
