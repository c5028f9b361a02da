// Draws the game's name and its icon: the vowel sign over the first letter is a ball that has just been bent around a wall.
//   wordmarkSvg(font), wordmarkSvg(font, false) without the green rim for small sizes
//   iconSvg(font), and as two layers iconBackSvg(), iconFrontSvg(font)
// Never write on it, turn it or change its colours.
import { Sheet, round } from "./drawing.mjs";
import { wordPath } from "./outlines.mjs";

// Teh, lam, waw, alef and reh, in the forms in which they are joined.
const name = [0xfe97, 0xfee0, 0xfeee, 0xfe8d, 0xfead];
/** Teh by itself. */
const initial = [0xfe95];
const dark = "#0a1220", amber = "#a84a06", glow = "#fff8dc";

/** A word with its ball, `[x, y, radius]`, and the ball's flight, from the bottom to the top. */
function cast(sheet, letters, { ball: [x, y, radius], flight, body = 124, depth = 78, rim }, lean) {
  const face = sheet.between([0, -760], [0, 160], [0, "#fff2b8"], [0.4, "#ffd257"], [0.52, "#ffb52e"], [1, "#f27a16"]);
  const trail = sheet.between([x - radius * 2, 0], [x + radius, 0], [0, "#f27a16"], [0.45, "#ffc445"], [1, "#fff2b8"]);
  const layer = (tone, wide, down, withBall = true) => sheet.group(`translate(0 ${down}) ${lean}`, s => {
    const stroke = `stroke="${tone}" stroke-width="${wide}" stroke-linejoin="round"`;
    s.path(letters, tone, stroke).path(flight, tone, stroke);
    if (withBall) s.add(`<circle cx="${x}" cy="${y}" r="${radius}" fill="${tone}" ${stroke}/>`);
  });
  for (const y of [depth, depth / 2]) layer(dark, body, y);
  if (rim) layer(sheet.between([0, -900], [0, 200], "#8ff0c4", "#27b57a", "#0e5a40"), body + 26, 0);
  layer(dark, rim ? body + 2 : body, 0);
  for (const y of [44, 22]) layer(amber, 34, y, false);
  sheet.group(lean, s => {
    const edge = 'stroke-width="22" stroke-linejoin="round"';
    s.path(letters, glow, `stroke="${glow}" ${edge}`).path(letters, face, `transform="translate(0 11)"`);
    s.path(flight, trail).ball(x, y, round(radius * 0.97));
  });
  return sheet;
}

export function wordmarkSvg(font, rim = true) {
  return cast(new Sheet(1880, 1610, -1850, -1260), wordPath(font, name), {
    ball: [-236, -1010, 150], flight: "M-92 -980C-100 -800 -250 -700 -560 -726C-420 -770 -330 -810 -300 -872Z", rim,
  }, "matrix(1 0.06 0.13 1 0 0)").svg();
}

export function iconBackSvg(corner = 0) {
  const sheet = new Sheet(1024, 1024);
  const rays = Array.from({ length: 16 }, (_, i) => {
    const at = angle => `${round(512 + Math.cos(angle) * 505)} ${round(512 + Math.sin(angle) * 505)}`;
    return `M512 512L${at(i * Math.PI / 8)}L${at(i * Math.PI / 8 + 0.19)}Z`;
  }).join("");
  sheet.rect(0, 0, 1024, 1024, corner, sheet.round(512, 430, 760, [0, "#4fe0a0"], [0.42, "#1f9a68"], [1, "#083527"]));
  sheet.path(rays, sheet.round(512, 512, 505, [0, "#ffffff", 0.4], [1, "#ffffff", 0]));
  if (corner) sheet.add(`<rect x="8" y="8" width="1008" height="1008" rx="${corner - 8}" fill="none" stroke="#8ff0c4" stroke-opacity="0.7" stroke-width="16"/>`);
  return sheet.svg();
}

const moved = (path, x, y) => path.replace(/(-?[\d.]+) (-?[\d.]+)/g, (_, a, b) => `${round(Number(a) + x)} ${round(Number(b) + y)}`);

/** The same ball leaves the first letter, whose dots make room for it. */
export function iconFrontSvg(font) {
  const letter = wordPath(font, initial).split(/(?=M)/).map((contour, i) => (i ? moved(contour, -214, -262) : contour)).join("");
  const sheet = new Sheet(1024, 1024);
  cast(sheet, letter, { ball: [-250, -690, 212], flight: "M-40 -660C-46 -420 -300 -262 -660 -300C-540 -360 -440 -440 -412 -550Z", body: 92, depth: 36 }, "translate(880 880) scale(0.8)");
  return sheet.svg();
}

/** The finished square. */
export function iconSvg(font) {
  const inside = svg => svg.replace(/^<svg[^>]*>|<\/svg>$/g, "");
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1024 1024" width="1024" height="1024">${inside(iconBackSvg(230)).replaceAll(/(id="|url\(#)c/g, "$1b")}${inside(iconFrontSvg(font))}</svg>`;
}
