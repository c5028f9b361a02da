// Draws what the store sells and matches pay, in six sizes, each of which looks like more than the last: one, three, a crate, a
// bigger crate, an open case, and a golden case that overflows. 800 × 800.
//   goodSvg("coin", 6)
import { Sheet, ink } from "./drawing.mjs";

/** A thick disc, seen a little from above. */
function disc(sheet, [light, middle, deep, dark], emblem) {
  sheet.disc(50, 57, 47, 43, dark).disc(50, 55.5, 44, 40.5, sheet.across(deep, light, middle, deep));
  sheet.disc(50, 46, 47, 43, dark).disc(50, 46, 44, 40, sheet.down(light, middle));
  sheet.disc(50, 46, 35, 31.5, deep).disc(50, 47, 34, 30.5, sheet.down(middle, light));
  emblem(sheet);
  return sheet.path("M14 36C20 18 36 9 52 9C36 14 24 24 20 40Z", "#ffffff", 'fill-opacity="0.65"');
}

/** Each in a square of 100 units. `rise` and `step`: how far apart they lie, in shares of their size, upwards and sideways. */
const pieces = {
  coin: {
    draw: s => disc(s, ["#ffe7ae", "#ffb238", "#d27a14", "#5a2c02"], d => d.star(50, 49, 22, "#fff6dc", 3, "#b3660c")),
    light: "#ffb238",
  },
  token: {
    draw: s => disc(s, ["#b9dcff", "#3f97f0", "#1c5cb8", "#0a2350"], d => d.group("translate(50 47) scale(1 0.92)", g => g.ball(0, 0, 19))),
    light: "#4aa8ff",
  },
  money: {
    draw: s => {
      for (const y of [12, 6, 0]) s.rect(5, 30 + y, 90, 42, 5, y ? "#1c8a58" : s.down("#7be8ae", "#2fa866"), 5, "#06301f");
      s.add('<rect x="12" y="36" width="76" height="30" rx="3" fill="none" stroke="#126b42" stroke-width="2.5"/>');
      s.disc(42, 51, 12, 12, "#126b42").star(42, 52, 9, "#c9ffe2");
      return s.path("M64 28h15v44h-15z", "#f6ebc8", 'stroke="#06301f" stroke-width="3"').path("M64 73h15v12h-15z", "#cdb985", 'stroke="#06301f" stroke-width="3"').gleam("M10 33h50v5h-50z", 0.4);
    },
    light: "#27b57a",
    rise: 0.56,
  },
  energy: {
    draw: s => {
      const bolt = "M62 3L17 55H43L31 97L84 38H54Z";
      s.path(bolt, "#7a3600", 'stroke="#3d1a00" stroke-width="11" stroke-linejoin="round" transform="translate(0 4)"').path(bolt, "#fff8dc", 'stroke="#fff8dc" stroke-width="5" stroke-linejoin="round"');
      return s.path(bolt, s.down([0, "#fff2b8"], [0.45, "#ffd257"], [1, "#f27a16"])).gleam("M58 12L28 48H36L58 20z", 0.6);
    },
    light: "#ffd257",
    step: 0.82,
  },
  stamina: {
    draw: s => {
      s.rect(27, 27, 46, 70, 13, s.across([0, "#0d6b48"], [0.3, "#7be8b0"], [0.5, "#27b57a"], [1, "#0d5a3f"]), 6, "#04281c").rect(27, 46, 46, 34, 0, "#ffffff");
      s.path("M54 49L42 65H50L46 78L59 60H51Z", "#138a5c").rect(35, 12, 30, 16, 5, s.across("#c9d6ea", "#ffffff", "#a9bcd8"), 5, "#04281c");
      return s.rect(44, 2, 12, 11, 4, "#ffb238", 5, "#04281c").gleam("M33 34h6v56q-6 -1 -6 -8z", 0.5);
    },
    light: "#27b57a",
    step: 0.7,
  },
  health: {
    draw: s => {
      s.add('<path d="M36 30V18q0 -6 6 -6h16q6 0 6 6v12" fill="none" stroke="#3a0810" stroke-width="12"/><path d="M36 30V18q0 -6 6 -6h16q6 0 6 6v12" fill="none" stroke="#dfe6ef" stroke-width="5"/>');
      s.rect(6, 27, 88, 64, 12, s.down("#ff8a80", "#e5484d", "#a8262f"), 6, "#3a0810").disc(50, 59, 22, 22, "#ffffff");
      return s.path("M45 44h10v10h10v10h-10v10h-10v-10h-10v-10h10z", "#e5484d").gleam("M14 32h72q3 0 3 3t-3 3h-72q-3 0 -3 -3t3 -3z", 0.45);
    },
    light: "#ff6b6b",
  },
};
export const goods = Object.keys(pieces);

/** Light, middle and deep tone, and its metal's. */
const cases = [
  { body: ["#6f86ac", "#46597c", "#26344f"], metal: ["#5b6b86", "#c9d6ea", "#7f92ad"] },
  { body: ["#4f8df0", "#2456c4", "#123380"], metal: ["#5b7fb8", "#dbe9ff", "#7fa3d8"] },
  { body: ["#a56bff", "#6a2fd0", "#381284"], metal: ["#a8690e", "#ffe9a6", "#d98a14"], lid: "#3a1580" },
  { body: ["#ffd25a", "#d98a14", "#8a4f08"], metal: ["#a8896a", "#fffbe6", "#d9c8a0"], lid: "#7a3d05" },
];

/** How many lie in each row, from the back. */
const heaps = [[2, 3], [2, 3, 4], [3, 4, 4], [3, 4, 5, 5]];
/** What is seen of the sheet: a small crate stands nearer, or it would be lost beside its price. */
const views = [[0, 0, 800], [0, 0, 800], [100, 196, 600], [58, 120, 690], [30, 50, 740], [0, 0, 800]];

export function goodSvg(kind, size) {
  const { draw, rise = 0.77, step = 1 } = pieces[kind];
  const [x0, y0, side] = views[size - 1];
  const sheet = new Sheet(side, side, x0, y0);
  const piece = (x, y, wide, turn = 0) =>
    sheet.group(`translate(${x - wide / 2} ${y - wide / 2}) scale(${wide / 100})${turn ? ` rotate(${turn} 50 50)` : ""}`, draw);
  const ground = (y, wide) => sheet.add(`<g transform="translate(400 ${y}) scale(${wide} ${wide * 0.13})"><circle r="1" fill="${sheet.round(0, 0, 1, [0, "#000000", 0.5], [0.6, "#000000", 0.28], [1, "#000000", 0])}"/></g>`);
  if (size === 1) {
    ground(680, 300);
    piece(400, 410, 520);
    return sheet.svg();
  }
  if (size === 2) {
    ground(668 - 260 * (0.77 - rise), 340);
    const half = 174 * step;
    piece(400, 395 - 175 * rise, 350);
    piece(400 - half, 395 + 175 * rise, 350);
    piece(400 + half, 395 + 175 * rise, 350);
    return sheet.svg();
  }
  const { body: [bright, middle, deep], metal, lid } = cases[size - 3];
  const wide = [500, 540, 540, 580][size - 3], top = [480, 480, 480, 470][size - 3];
  const left = 400 - wide / 2, right = 400 + wide / 2, rim = sheet.across([0, metal[0]], [0.2, metal[1]], [0.5, metal[2]], [0.8, metal[1]], [1, metal[0]]);
  ground(716, wide * 0.66);
  if (lid) {
    sheet.rect(left + 30, 110, wide - 60, 400, 46, sheet.down(bright, middle), 20).rect(left + 66, 146, wide - 132, 360, 26, sheet.down(lid, "#12060a"), 9);
    sheet.gleam(`M${left + 64} 122h${wide - 128}q10 0 10 7t-10 7h-${wide - 128}q-10 0 -10 -7t10 -7z`, 0.5);
  }
  const rows = heaps[size - 3], across = (wide - 40) / (rows.at(-1) * 0.8 + 0.2);
  rows.forEach((count, row) => {
    const y = top - 6 - (rows.length - 1 - row) * across * (size > 4 ? 0.7 : 0.62) * rise;
    for (let i = 0; i < count; ++i) piece(400 + (i - (count - 1) / 2) * across * 0.8, y, across);
  });
  // The front hides their feet.
  const front = `M${left} ${top + 20}H${right}L${right - 26} 700Q${right - 28} 716 ${right - 46} 716H${left + 46}Q${left + 28} 716 ${left + 26} 700Z`;
  sheet.solid(front, sheet.down(bright, middle, deep), 22);
  for (const x of [left + 66, right - 110]) sheet.path(`M${x} ${top + 20}h44l-4 196h-36z`, rim, `stroke="${ink}" stroke-width="7"`);
  sheet.rect(left - 14, top, wide + 28, 46, 18, rim, 14).gleam(`M${left + 6} ${top + 8}h${wide - 12}q7 0 7 5t-7 5h-${wide - 12}q-7 0 -7 -5t7 -5z`, 0.6);
  sheet.disc(400, 632, 58, 58, ink).disc(400, 632, 50, 50, rim).ball(400, 632, 36);
  const loose = [[], [[680, 690, 4]], [[130, 690, -6], [672, 692, 5]], [[104, 668, -8], [208, 712, 3], [692, 690, 6]]][size - 3];
  for (const [x, y, turn] of loose) piece(x, y, across * 0.92, turn);
  if (size === 6)
    for (const [x, y, r] of [[176, 150, 40], [640, 110, 52], [560, 60, 24], [120, 380, 30], [700, 340, 26]]) sheet.glint(x, y, r);
  return sheet.svg();
}
export const goodLight = kind => pieces[kind].light;
