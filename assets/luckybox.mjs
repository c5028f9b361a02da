// Draws the stage on which lucky boxes are opened: a dark hall full of people with lights in their hands, a black drum with a
// golden lip, the stars on it, the light that hides the chest as it bursts, and the plate on which the prize comes out of it.
import { Sheet, chance, round, starPath } from "./drawing.mjs";

const metal = [[0, "#6a430f"], [0.2, "#f0b942"], [0.36, "#fff0b4"], [0.5, "#d08f24"], [0.66, "#fff0b4"], [0.8, "#f0b942"], [1, "#6a430f"]];

/** 1800 × 3900, in the gold of the best chest. The game turns its colours for the others, so all of them lie close together. */
function hall() {
  const sheet = new Sheet(1800, 3900), next = chance(77);
  sheet.rect(0, 0, 1800, 3900, 0, sheet.round(900, 1540, 2400, [0, "#b5722c"], [0.2, "#83502a"], [0.42, "#4a2130"], [0.7, "#1b0c1e"], [1, "#05030a"]));
  const lights = [[0.5, 7], [0.3, 16], [0.16, 30]].map(([strength, size]) =>
    [size, sheet.round(0, 0, 1, [0, "#ffd98c", strength], [0.55, "#ffc05a", strength * 0.7], [0.8, "#ffb040", strength * 0.2], [1, "#ffb040", 0])]);
  for (let i = 0; i < 330; ++i) {
    const [size, fill] = lights[Math.floor(next() ** 2 * 3)], x = next() * 1800;
    const rise = ((x - 900) / 900) ** 2 * 190, y = 1130 - rise - next() ** 1.4 * 900;
    sheet.add(`<circle r="1" fill="${fill}" fill-opacity="${round(10 * (0.35 + 0.65 * next())) / 10}" transform="translate(${round(x)} ${round(y)}) scale(${round(size * (0.7 + next() * 0.8))})"/>`);
  }
  // Beams are soft across: each is many, one inside the other.
  for (const [from, to] of [[-60, 420], [250, 640], [1550, 1160], [1860, 1380]])
    for (let wide = 1; wide > 0; wide -= 0.09)
      sheet.path(`M${from - 46 * wide} -40L${from + 46 * wide} -40L${to + 190 * wide} 1700L${to - 190 * wide} 1700Z`,
        sheet.between([0, -40], [0, 1700], [0, "#ffe0a0", 0.065], [0.4, "#ffc766", 0.04], [1, "#ffb040", 0]));
  const floor = (y, rx, ry, strength) => sheet.add(`<circle r="1" fill="${sheet.round(0, 0, 1, [0, "#ffb84a", strength], [0.5, "#d9780f", strength * 0.4], [1, "#d9780f", 0])}" transform="translate(900 ${y}) scale(${rx} ${ry})"/>`);
  floor(1990, 1400, 190, 0.5);
  return sheet.svg();
}

/** 1500 × 930; the middle of its lip is at (750, 112). */
function drum() {
  const sheet = new Sheet(1500, 930);
  const body = sheet.between([60, 0], [1440, 0], [0, "#070508"], [0.16, "#1a141a"], [0.5, "#2e242c"], [0.84, "#1a141a"], [1, "#070508"]);
  const gold = sheet.between([60, 0], [1440, 0], ...metal);
  const line = (d, colour, width, opacity = 1) => sheet.path(d, "none", `stroke="${colour}" stroke-width="${width}" stroke-opacity="${opacity}"`);
  const foot = "M20 710C20 800 420 856 750 856C1080 856 1480 800 1480 710";
  sheet.path("M20 710C20 630 1480 630 1480 710L1480 770C1480 860 1080 920 750 920C420 920 20 860 20 770Z", "#06060b");
  sheet.path(`${foot}L1480 770C1480 860 1080 920 750 920C420 920 20 860 20 770Z`, body);
  line(foot, gold, 10);
  const face = "M80 130L80 690C80 776 450 826 750 826C1050 826 1420 776 1420 690L1420 130Z";
  sheet.path(face, body).path(face, sheet.between([0, 140], [0, 780], [0, "#04050f", 0], [0.6, "#04050f", 0.2], [1, "#04050f", 0.75]));
  const panel = "M140 284C300 326 560 346 750 346C940 346 1200 326 1360 284L1360 616C1200 708 960 750 750 750C540 750 300 708 140 616Z";
  sheet.path(panel, "#000000", 'fill-opacity="0.3"');
  line(panel, "#f0b942", 5, 0.34);
  sheet.path("M56 106L56 140C56 212 430 254 750 254C1070 254 1444 212 1444 140L1444 106Z", gold);
  line("M56 128C56 200 430 242 750 242C1070 242 1444 200 1444 128", "#3a2206", 5, 0.45);
  sheet.disc(750, 112, 694, 94, "#fff0b4").disc(750, 116, 680, 88, sheet.round(750, 120, 640, [0, "#5c505c"], [0.6, "#2c222a"], [1, "#141014"]));
  return sheet.add('<ellipse cx="750" cy="116" rx="560" ry="70" fill="none" stroke="#ffffff" stroke-opacity="0.28" stroke-width="6"/>').svg();
}

/** 300 × 300, cut like a stone: each point has a bright and a dark side. */
function star() {
  const sheet = new Sheet(300, 300), [x, y] = [150, 156];
  const shape = starPath(x, y, 108, 0.53), around = (colour, width) => `stroke="${colour}" stroke-width="${width}" stroke-linejoin="round"`;
  sheet.path(shape, "#3a1a02", around("#3a1a02", 40)).path(shape, "#b26a0c", around("#b26a0c", 22));
  const leaf = sheet.between([60, 30], [240, 270], [0, "#fffbe0"], [0.45, "#ffd04e"], [1, "#d9820c"]);
  const top = starPath(x, y - 4, 102, 0.53);
  sheet.path(top, leaf, around(leaf, 12));
  const corners = top.slice(1, -1).split("L");
  corners.forEach((from, i) => sheet.path(`M${x} ${y - 4}L${from}L${corners[(i + 1) % 10]}Z`, i % 2 ? "#7a3a00" : "#ffffff", `fill-opacity="${i % 2 ? 0.16 : 0.32}"`));
  return sheet.svg();
}

/** 900 × 900: full where the chest stands, amber around it, and gone at its edge. */
function burst() {
  const sheet = new Sheet(900, 900);
  return sheet.rect(0, 0, 900, 900, 0, sheet.round(450, 450, 450, [0, "#ffffff"], [0.3, "#fffaf0"], [0.42, "#ffe7ab", 0.97], [0.6, "#ffb43e", 0.72], [0.8, "#d9661a", 0.34], [1, "#7a2410", 0])).svg();
}

/** 600 × 550, drawn in nine parts with a border of 90. */
function plate() {
  const sheet = new Sheet(600, 550);
  const leaf = sheet.between([0, 0], [600, 550], [0, "#fff3b8"], [0.2, "#f3b83c"], [0.4, "#a86a0e"], [0.55, "#fff3b8"], [0.75, "#f3b83c"], [1, "#a86a0e"]);
  sheet.rect(2, 10, 596, 538, 54, "#1a0d0299").rect(2, 2, 596, 538, 54, leaf).rect(14, 14, 572, 514, 43, "#2a1500");
  sheet.rect(18, 18, 564, 506, 40, sheet.down("#3a2a6e", "#231a4c", "#120d2c"));
  return sheet.rect(18, 18, 564, 506, 40, sheet.round(300, 150, 420, [0, "#ffd98a", 0.34], [0.5, "#b06bff", 0.14], [1, "#b06bff", 0])).svg();
}

/** 660 × 144, a band of cloth over the plate's upper edge. */
function band() {
  const sheet = new Sheet(660, 144);
  sheet.path("M60 28H4L34 78L4 128H118V44ZM600 28H656L626 78L656 128H542V44Z", "#b3660f").path("M60 128H118V144ZM600 128H542V144Z", "#5a2f05");
  sheet.rect(60, 5, 540, 114, 22, "#8a4d0a").rect(60, 1, 540, 112, 22, sheet.down("#ffe9a0", "#ffc043", "#f0901d"));
  return sheet.rect(70, 8, 520, 7, 3, "#ffffff99").svg();
}

/** 350 × 430, on which one prize lies. */
function tile() {
  const sheet = new Sheet(350, 430);
  sheet.rect(2, 2, 346, 426, 42, "#f0b9428c").rect(5, 5, 340, 420, 39, sheet.down("#0a0a20", "#15103a"));
  return sheet.rect(5, 5, 340, 420, 39, sheet.round(175, 160, 190, [0, "#ffd98a", 0.26], [1, "#ffd98a", 0])).svg();
}

export const luckybox = { hall: hall(), drum: drum(), star: star(), burst: burst(), plate: plate(), band: band(), tile: tile() };
