// Draws the five chests of the lucky boxes, from wood and iron to gold with a crown, 1000 × 1000 from the front:
//   chestSvg(3, iconBody)
// Without its ground it can fly: whatever it comes down on has the shadow.
import { frame as outline } from "./cards.mjs";
import { Sheet, chance, round } from "./drawing.mjs";

const iron = ["#3c4757", "#8b98aa", "#dfe6ef"], steel = ["#54627a", "#aebbd0", "#ffffff"];
const gold = ["#b87a14", "#ffe38c", "#fffef2"], amber = ["#a8640c", "#f6b93c", "#fff3c0"];
/** From level 1 up. `wood`: light, middle, deep; `metal`: deep, middle, light. `gap` is where the lid ends. */
export const chests = [
  { wood: ["#b98457", "#7d4f2e", "#3a2113"], metal: iron, edge: "#1c120b", gap: 400, planks: true },
  { wood: ["#7df0a4", "#1f9a58", "#0a4526"], metal: steel, edge: "#06281a", gap: 410 },
  { wood: ["#9cc4ff", "#2f62d8", "#122a7a"], metal: steel, edge: "#0a1744", gap: 390, gem: "#bfe6ff" },
  { wood: ["#d9a6ff", "#8a3be0", "#3c1180"], metal: amber, edge: "#25084e", gap: 430, gem: "#ff9df2" },
  { wood: ["#ffc94e", "#d9820c", "#6a2c02"], metal: gold, edge: "#3a1a02", gap: 420, gem: "#ff4468", crown: true },
];

export function chestSvg(level, iconBody, hasGround = true) {
  const { wood: [light, middle, deep], metal: [dark, mid, shine], edge, gap, planks, gem, crown } = chests[level - 1];
  const sheet = new Sheet(1000, 1000);
  const top = gap - 304; // of the lid
  const frame = sheet.across([0, dark], [0.1, mid], [0.24, shine], [0.4, mid], [0.6, mid], [0.74, shine], [0.9, mid], [1, dark]);
  const strap = sheet.between([0, top], [0, 914], [0, shine], [0.16, mid], [0.36, dark], [0.4, shine], [0.55, mid], [0.85, dark], [1, dark]);
  const rounded = (x, y, r) => sheet.disc(x, y + 3, r + 3, r + 3, edge).disc(x, y, r, r, sheet.round(x - r * 0.2, y - r * 0.3, r * 1.3, shine, mid)).disc(x - r * 0.3, y - r * 0.35, r * 0.35, r * 0.35, "#ffffff");
  const solid = (d, fill) => sheet.path(d, fill, `stroke="${edge}" stroke-width="14" stroke-linejoin="round"`);
  const jewel = (x, y, r) => {
    sheet.path(`M${x} ${y - r}L${x + r * 0.86} ${y}L${x} ${y + r}L${x - r * 0.86} ${y}Z`, gem, `stroke="${edge}" stroke-width="9" stroke-linejoin="round"`);
    sheet.gleam(`M${x} ${y - r * 0.8}L${x + r * 0.4} ${y - r * 0.1}L${x} ${y + r * 0.3}L${x - r * 0.4} ${y - r * 0.1}Z`, 0.65);
  };

  if (hasGround) sheet.add(`<ellipse cx="500" cy="925" rx="470" ry="42" fill="#000000" fill-opacity="0.4"/>`);
  for (const x of [120, 750]) sheet.rect(x, 880, 130, 62, 18, frame, 14, edge);
  const box = `M62 ${gap + 4}L938 ${gap + 4}L912 870Q906 914 862 914L138 914Q94 914 88 870Z`;
  solid(box, frame);
  const panel = `M128 ${gap + 74}L872 ${gap + 74}L852 824Q848 850 822 850L178 850Q152 850 148 824Z`;
  solid(panel, sheet.down([0, middle], [0.25, light], [0.5, middle], [1, deep]));
  if (planks)
    for (const y of [568, 662, 756]) sheet.line(`M140 ${y}H860`, "#2a170c", 9, 0.65).line(`M140 ${y + 8}H860`, "#ffd9ae", 4, 0.25);
  else facets(sheet, gap + 74, 850, edge, level);
  if (crown) {
    solid(`M380 ${top + 14}L356 ${top - 66}L428 ${top - 26}L500 ${top - 86}L572 ${top - 26}L644 ${top - 66}L620 ${top + 14}Z`, sheet.down("#fff6c8", "#ffcf4e", "#c47a10"));
    for (const [x, y] of [[356, top - 68], [500, top - 90], [644, top - 68]]) rounded(x, y, 16);
    jewel(500, top - 28, 22);
  }
  const lid = `M42 ${gap - 8}L42 ${gap - 120}C42 ${top + 70} 150 ${top} 300 ${top}L700 ${top}C850 ${top} 958 ${top + 70} 958 ${gap - 120}L958 ${gap - 8}Q958 ${gap - 2} 950 ${gap - 2}L50 ${gap - 2}Q42 ${gap - 2} 42 ${gap - 8}Z`;
  solid(lid, frame);
  solid(`M108 ${gap - 76}L108 ${gap - 126}C108 ${gap - 188} 196 ${top + 60} 312 ${top + 60}L688 ${top + 60}C804 ${top + 60} 892 ${gap - 188} 892 ${gap - 126}L892 ${gap - 76}Z`,
    sheet.down([0, light], [0.34, light], [0.62, middle], [1, deep]));
  sheet.path(`M150 ${gap - 100}C150 ${gap - 164} 220 ${top + 84} 318 ${top + 84}L682 ${top + 84}C780 ${top + 84} 850 ${gap - 164} 850 ${gap - 100}C800 ${gap - 114} 700 ${gap - 154} 500 ${gap - 154}C300 ${gap - 154} 200 ${gap - 114} 150 ${gap - 100}Z`,
    sheet.down([0, "#ffffff", 0.6], [1, "#ffffff", 0]));
  for (const side of [0, 1]) {
    const x = at => (side ? 1000 - at : at);
    solid(`M${x(190)} ${top + 16}L${x(282)} ${top}L${x(282)} ${gap - 4}L${x(190)} ${gap - 4}Z`, strap);
    solid(`M${x(192)} ${gap + 8}L${x(280)} ${gap + 8}L${x(278)} 908L${x(194)} 908Z`, strap);
    sheet.line(`M${x(208)} ${top + 30}V${gap - 20}M${x(208)} ${gap + 24}V890`, "#ffffff", 8, 0.45);
  }
  sheet.path(`M62 ${gap + 4}H938V${gap + 110}H66Z`, sheet.down([0, "#000000", 0.6], [1, "#000000", 0])).line(`M62 ${gap + 1}H938`, edge, 14);
  for (const [x, y, r] of [[110, gap + 50, 13], [890, gap + 50, 13], [130, 876, 13], [870, 876, 13], [86, gap - 40, 11], [914, gap - 40, 11],
    [236, top + 46, 11], [764, top + 46, 11], [236, 872, 11], [764, 872, 11], [400, 880, 11], [600, 880, 11], [400, gap - 40, 11], [600, gap - 40, 11]])
    rounded(x, y, r);
  if (gem) for (const x of [236, 764]) { jewel(x, 670, 40); if (level > 3) jewel(x, top + 150, 30); }

  const latch = sheet.down([0, shine], [0.3, mid], [0.55, shine], [0.75, mid], [1, dark]);
  for (const x of [174, 702])
    sheet.rect(x, gap - 66, 124, 136, 22, latch, 14, edge).rect(x + 18, gap - 50, 88, 20, 10, "#ffffff80").rect(x + 36, gap - 12, 52, 58, 14, edge).rect(x + 48, gap - 34, 28, 66, 12, strap, 7, edge);
  // The club's shield keeps it shut.
  sheet.group(`translate(361.4 ${gap - 152}) scale(0.66)`, s => {
    const leaf = s.between([0, 0], [420, 600], [0, "#fff3b8"], [0.28, "#f3b83c"], [0.46, "#a86a0e"], [0.62, "#fff3b8"], [0.8, "#f3b83c"], [1, "#a86a0e"]);
    s.path(outline, edge, `stroke="${edge}" stroke-width="22"`).path(outline, leaf).path(outline, edge, 'transform="translate(23 33) scale(0.89)"');
    s.path(outline, s.round(210, 250, 330, light, deep, edge), 'transform="translate(27 39) scale(0.87)"');
    s.add(`<g transform="translate(82 140) scale(0.5)">${iconBody("soccer-ball").replaceAll("currentColor", s.between([0, 0], [512, 512], "#fff3b8", "#f3b83c", "#fff3b8", "#a86a0e"))}</g>`);
  });
  const side = sheet.across([0, edge, 0.55], [0.14, edge, 0], [0.86, edge, 0], [1, edge, 0.55]);
  return sheet.path(box, side).path(lid, side).svg();
}

/** Planes of a cut stone behind the shield. */
function facets(sheet, top, bottom, edge, seed) {
  const next = chance(seed * 7919), middle = [500, 672];
  const border = [[150, 850], [136, 780], [134, top + 140], [134, top], [320, top], [430, top], [500, top], [570, top], [680, top], [866, top], [866, top + 140], [864, 780], [850, 850], [640, 850], [500, 850], [360, 850]];
  border.forEach((from, i) => {
    const to = border[(i + 1) % border.length];
    sheet.add(`<polygon points="${middle} ${from} ${to}" fill="${i % 2 ? edge : "#ffffff"}" fill-opacity="${round(100 * (0.03 + next() * 0.17)) / 100}"/>`);
  });
}
