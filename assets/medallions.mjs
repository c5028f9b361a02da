// Draws the badges' medallions: a hexagon for what comes daily or once, a disc for the rest, in three metals.
//   medallionSvg("hexagon", "gold")
import { Sheet, round } from "./drawing.mjs";

const metals = {
  green: { rim: ["#8ff0c4", "#1c8a5e", "#0a3a2c"], face: ["#27b57a", "#0e5a40"] },
  gold: { rim: ["#fff3c4", "#d98a14", "#7a3d05"], face: ["#ffd25a", "#f08a1c"] },
  slate: { rim: ["#8fa0bd", "#3a4a68", "#131d30"], face: ["#4d618a", "#25365a"] },
};
export const medallions = Object.keys(metals);

/** With its corners cut round. */
function hexagon(radius, soft) {
  const corner = i => [120 + Math.sin(i * Math.PI / 3) * radius, 120 - Math.cos(i * Math.PI / 3) * radius];
  return Array.from({ length: 6 }, (_, i) => {
    const [here, before, after] = [corner(i), corner(i + 5), corner(i + 1)];
    const near = there => here.map((v, k) => round(v + (there[k] - v) * soft)).join(" ");
    return `${i ? "L" : "M"}${near(before)}Q${here.map(round).join(" ")} ${near(after)}`;
  }).join("") + "Z";
}

export function medallionSvg(form, metal) {
  const { rim: [light, middle, deep], face } = metals[metal];
  const sheet = new Sheet(240, 240);
  const layer = (radius, fill) => (form === "hexagon" ? sheet.path(hexagon(radius, 0.22), fill) : sheet.disc(120, 120, radius * 0.955, radius * 0.955, fill));
  layer(116, "#08101d");
  layer(110, sheet.slanted([0, light], [0.45, middle], [0.55, deep], [1, light]));
  layer(95, deep);
  layer(91, sheet.down(...face));
  const gloss = sheet.down([0, "#ffffff", 0.42], [1, "#ffffff", 0.04]);
  return sheet.path(form === "hexagon" ? "M106 44Q120 36 134 44L178 70Q192 78 192 94V96Q192 112 176 112H64Q48 112 48 96V94Q48 78 62 70Z" : "M36 116A84 84 0 0 1 204 116Q120 84 36 116Z", gloss).svg();
}
