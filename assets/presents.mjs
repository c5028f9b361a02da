// Draws presents: wrapped, and open in two halves with light in between, in four papers.
//   presentSvg("blue"), openBackSvg("blue"), openFrontSvg("blue"), bowSvg(), bowSvg(false), shaftSvg()
import { Sheet, ink } from "./drawing.mjs";

/** Lid's light, front, front below, inside. */
export const papers = {
  green: ["#4fe0a4", "#1f9a68", "#0e5a40", "#083628"],
  blue: ["#9ad6ff", "#3f97ee", "#2263b8", "#0f2f66"],
  red: ["#ff8aa6", "#e5204f", "#8f0b2e", "#4d0418"],
  violet: ["#c9adff", "#8a5cf0", "#4a2a96", "#26104f"],
};
const band = sheet => sheet.across([0, "#8a4f08"], [0.12, "#d98a14"], [0.3, "#ffe9a6"], [0.4, "#fffbe6"], [0.52, "#ffd25a"], [0.75, "#f0a52c"], [0.92, "#a8690e"], [1, "#d98a14"]);

function bow(sheet, isGold = true) {
  const silk = isGold ? sheet.down([0, "#fff3c4"], [0.45, "#ffd25a"], [1, "#e08a17"]) : sheet.down("#8ba2c9", "#5d78ab", "#34507f");
  const inner = isGold ? sheet.down("#c77f12", "#6b3a05") : sheet.down("#34507f", "#1b2c4b");
  const gleam = isGold ? "#fffbe6" : "#c4d4ee";
  for (const side of [1, -1])
    sheet.group(`scale(${side} 1)`, s => s.solid("M-14 6C-60 40 -96 84 -128 150L-84 142L-62 182C-44 120 -20 70 10 30Z", silk, 22)
      .path("M-14 6C-60 40 -96 84 -128 150L-106 146C-80 90 -44 44 0 18Z", gleam, 'fill-opacity="0.5"'));
  for (const side of [1, -1])
    sheet.group(`scale(${side} 1)`, s => s.solid("M0 0C-40 -96 -176 -176 -226 -116C-268 -62 -150 22 0 0Z", silk, 22)
      .path("M-34 -18C-76 -78 -156 -118 -184 -88C-206 -60 -128 -10 -34 -18Z", inner)
      .path("M-206 -112C-170 -160 -80 -110 -30 -40C-90 -110 -170 -146 -206 -112Z", gleam, 'fill-opacity="0.9"'));
  return sheet.rect(-36, -40, 72, 78, 24, silk, 11).path("M-12 -30q8 0 8 8v36q0 8 -8 8t-8 -8v-36q0 -8 8 -8z", gleam, 'fill-opacity="0.8"');
}
export const bowSvg = (isGold = true) => new Sheet(560, 400).group("translate(280 190) scale(1.1)", s => bow(s, isGold)).svg();

export function presentSvg(paper) {
  const [light, front, below, inside] = papers[paper];
  const sheet = new Sheet(800, 800);
  const silk = band(sheet);
  sheet.shade(400, 730, 330, 40).rect(120, 380, 560, 340, 26, sheet.down(front, below), 20).gleam("M148 390h58v320h-58q-18 0 -18 -18v-284q0 -18 18 -18z", 0.1);
  sheet.path("M130 390H670V430H130Z", inside, 'fill-opacity="0.6"').rect(338, 384, 124, 332, 0, silk).line("M338 384V716M462 384V716", ink, 9);
  sheet.path("M338 390H462V430H338Z", "#6b3a05", 'fill-opacity="0.55"');
  sheet.rect(84, 262, 632, 136, 30, sheet.down(light, front, front), 20).gleam("M119 278h562q13 0 13 13t-13 13h-562q-13 0 -13 -13t13 -13z", 0.35);
  sheet.rect(330, 266, 140, 128, 0, silk).line("M330 268V392M470 268V392", ink, 9);
  return sheet.group("translate(400 236) scale(1.12)", s => bow(s)).svg();
}

/** 600 × 560, like the front half that lies over it. */
export function openBackSvg(paper) {
  const sheet = new Sheet(600, 560);
  const rim = "M92 120L34 180H566L508 120Z";
  return sheet.solid(rim, papers[paper][3], 16)
    .path(rim, sheet.round(300, 164, 260, [0, "#fff6cf", 0.95], [0.35, "#ffd25a", 0.7], [0.8, "#ff9d2e", 0.15], [1, "#ff9d2e", 0])).svg();
}
export function openFrontSvg(paper) {
  const [light, front, below, inside] = papers[paper];
  const sheet = new Sheet(600, 560);
  const silk = band(sheet);
  sheet.shade(300, 534, 270, 22).solid("M44 190H556L531 512Q530 528 512 528H88Q70 528 69 512Z", sheet.down(front, below), 16);
  sheet.gleam("M54 190H116L126 528H88Q70 528 69 512Z", 0.12).rect(248, 184, 104, 344, 0, silk).line("M248 186V526M352 186V526", ink, 7);
  sheet.path("M54 226H546L545 262H55Z", inside, 'fill-opacity="0.5"').rect(18, 168, 564, 68, 20, sheet.down(light, front, front), 14);
  return sheet.gleam("M40 178h520q6 0 6 6.500t-6 6.500h-520q-6 0 -6 -6.500t6 -6.500z", 0.45).rect(244, 175, 112, 54, 0, silk).svg();
}
/** The light that rises out of it. */
export function shaftSvg() {
  const sheet = new Sheet(600, 600);
  const light = sheet.down([0, "#ffd27a", 0], [0.45, "#ffd27a", 0.1], [0.75, "#ffdf95", 0.35], [1, "#fff0b8", 0.8]);
  return sheet.path("M-10 0H610L520 600H80Z", light).path("M150 0H290V600H220Z", light, 'fill-opacity="0.6"').path("M380 0H520L420 600H350Z", light, 'fill-opacity="0.6"').svg();
}
