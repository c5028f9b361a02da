// Draws the lit clubhouse on its lawn, and what is still to be built beside it as blueprints. Everything stands on a plot of
// 10 × 10 and is seen from a corner: x runs down to the right, y down to the left, z up.
//   clubhouseSvg(iconBody), blueprintSvg("stadium")
import { Sheet, ink, round } from "./drawing.mjs";

class Plot {
  constructor(sheet, middle, top, unit, line, thick) { Object.assign(this, { sheet, middle, top, unit, line, thick }); }
  at(x, y, z = 0) { return `${round(this.middle + (x - y) * 0.866 * this.unit)} ${round(this.top + ((x + y) / 2 - z) * this.unit)}`; }
  shape(points, fill, thick = this.thick, more = "") {
    this.sheet.path(`M${points.map(p => this.at(...p)).join("L")}Z`, fill, `${thick ? `stroke="${this.line}" stroke-width="${thick}" stroke-linejoin="round"` : ""} ${more}`);
    return this;
  }
  floor(x, y, wide, deep, fill, z = 0, thick = this.thick, more = "") { return this.shape([[x, y, z], [x + wide, y, z], [x + wide, y + deep, z], [x, y + deep, z]], fill, thick, more); }
  /** `tones`: top, left side, right side. */
  box(x, y, z, wide, deep, high, tones) {
    const [X, Y, Z] = [x + wide, y + deep, z + high];
    this.shape([[x, Y, z], [X, Y, z], [X, Y, Z], [x, Y, Z]], tones[1]).shape([[X, Y, z], [X, y, z], [X, y, Z], [X, Y, Z]], tones[2]);
    return this.floor(x, y, wide, deep, tones[0], Z);
  }
  /** So many openings in a row, on the left (`y` is the wall) or on the right side of a box. */
  windows(side, wall, from, to, z, high, count, fill, share = 0.72) {
    const step = (to - from) / count;
    for (let i = 0; i < count; ++i) {
      const a = from + step * (i + (1 - share) / 2), b = a + step * share;
      const corner = (u, v) => (side === "left" ? [u, wall, v] : [wall, u, v]);
      this.shape([corner(a, z), corner(b, z), corner(b, z + high), corner(a, z + high)], fill, this.thick * 0.6);
    }
    return this;
  }
  line3(points, width = this.thick, opacity = 1) { this.sheet.path(`M${points.map(p => this.at(...p)).join("L")}`, "none", `stroke="${this.line}" stroke-width="${width}" stroke-opacity="${opacity}" stroke-linejoin="round" stroke-linecap="round"`); return this; }
  place(x, y, z = 0) { return this.at(x, y, z).split(" ").map(Number); }
}

export function clubhouseSvg(iconBody) {
  const sheet = new Sheet(1600, 1180);
  const plot = new Plot(sheet, 800, 330, 74, ink, 5);
  const stone = ["#f4f7fb", "#c7d3e4", "#92a4c0"], roof = ["#35d694", "#1f9a68", "#146b49"], night = ["#3a578f", "#2b4270", "#1d2e4f"];
  const lit = "#ffdf8e", door = "#fff0b8";
  const tree = (x, y, size = 1) => {
    const [cx, cy] = plot.place(x, y), r = 40 * size;
    sheet.shade(cx, cy, r, r * 0.45, 0.45).line(`M${cx} ${cy}V${round(cy - r * 1.2)}`, "#4a2c14", 15 * size).disc(cx, cy - r * 1.95, r + 4, r + 4, ink).disc(cx, cy - r * 1.95, r, r, "#12724f");
    sheet.disc(cx - r * 0.2, cy - r * 2.15, r * 0.68, r * 0.68, "#1f9a68").disc(cx - r * 0.34, cy - r * 2.4, r * 0.32, r * 0.32, "#4fd39b");
  };
  const lamp = (x, y) => {
    const [cx, cy] = plot.place(x, y), top = cy - 140;
    sheet.disc(cx, top, 111, 111, sheet.round(cx, top, 111, [0, "#ffe9a6", 0.75], [0.3, "#ffd25a", 0.28], [1, "#ffb238", 0])).line(`M${cx} ${cy}V${top}`, ink, 9).line(`M${cx} ${cy}V${top}`, "#5c6b80", 4).disc(cx, top, 13, 13, "#fff3c4");
  };
  const flag = (x, y, z) => {
    const [cx, cy] = plot.place(x, y, z), top = cy - 200;
    sheet.line(`M${cx} ${cy}V${top}`, "#cfd9e6", 7).path(`M${cx} ${top}q28 -20 55 0t55 0v70q-28 20 -55 0t-55 0Z`, "#ffb238", `stroke="${ink}" stroke-width="4" stroke-linejoin="round"`).disc(cx + 55, top + 35, 18, 18, "#ffffff");
  };

  plot.box(0, 0, -0.7, 10, 10, 0.7, [sheet.between([159, 700], [1440, 700], "#1c9467", "#16805a"), "#0c3a2c", "#082a21"]);
  for (let i = 0; i < 10; i += 2) plot.floor(i, 0, 1, 10, "#ffffff", 0, 0, 'fill-opacity="0.04"');
  plot.floor(7, 5, 3.4 - 0.4, 1.6, "#d8c9a8", 0, 3).floor(4, 8, 1.6, 2, "#d8c9a8", 0, 3);
  for (const [x, y] of [[1, 1.2], [3, 0.7], [5.3, 0.9], [8.6, 1], [0.8, 3.4]]) tree(x, y);
  lamp(7.9, 3.9);
  plot.box(2.6, 2, 0, 5.2, 2.4, 2.5, night).windows("right", 7.8, 2.2, 4.3, 1.3, 0.7, 4, lit).box(2.4, 1.8, 2.5, 5.6, 2.8, 0.25, roof);
  plot.box(1.6, 4.2, 0, 5.4, 3.8, 1.9, stone).windows("left", 8, 1.8, 6.8, 0.35, 1.05, 6, lit);
  plot.windows("left", 8, 3.7, 5.2, 0, 1.6, 2, door, 0.88).windows("right", 7, 4.5, 5.4, 0.35, 1.05, 1, lit).windows("right", 7, 5.4, 6.6, 0, 1.6, 2, door, 0.88).windows("right", 7, 6.7, 7.8, 0.35, 1.05, 1, lit);
  plot.box(1.3, 3.9, 1.9, 6, 4.4, 0.26, roof);
  plot.box(2, 4.3, 2.16, 4.2, 2.7, 1.5, stone).windows("left", 7, 2.2, 6, 2.5, 0.78, 4, lit).box(1.7, 4, 3.66, 4.8, 3.3, 0.25, roof);
  // The club's ball over the entrance, lying in the wall.
  const [cx, cy] = plot.place(6.2, 6.5, 3.28);
  sheet.group(`matrix(0.866 -0.5 0 1 ${cx} ${cy}) scale(0.2)`, s => s.disc(256, 256, 262, 262, ink).disc(256, 256, 236, 236, "#ffb238").add(`<g transform="translate(82 82) scale(0.68)">${iconBody("soccer-ball").replaceAll("currentColor", "#2a1500")}</g>`));
  flag(2.2, 4.5, 3.9);
  flag(5.9, 4.3, 3.9);
  for (const [x, y] of [[8.7, 7.6], [1.2, 9.1], [7, 9], [9.1, 3.2]]) tree(x, y, 0.85);
  lamp(5.9, 8.7);
  lamp(8, 6.9);
  return sheet.svg();
}

const blue = ["#24508c", "#1a3c6e", "#153159"], pale = "#2f66ad";
const pitch = (plot, x, y, wide, deep) => {
  const [mx, my] = [x + wide / 2, y + deep / 2], r = Math.min(wide, deep) * 0.17;
  plot.floor(x, y, wide, deep, blue[0]).line3([[mx, y], [mx, y + deep]], 3, 0.85);
  plot.line3(Array.from({ length: 25 }, (_, i) => [mx + Math.cos(i * Math.PI / 12) * r, my + Math.sin(i * Math.PI / 12) * r]), 3, 0.85);
  for (const [end, way] of [[x, 1], [x + wide, -1]]) plot.line3([[end, my - deep * 0.25], [end + way * wide * 0.15, my - deep * 0.25], [end + way * wide * 0.15, my + deep * 0.25], [end, my + deep * 0.25]], 3, 0.85);
};
const goal = (plot, x, y) => plot.line3([[x, y], [x, y, 0.6], [x, y + 1, 0.6], [x, y + 1]], 3);
const mast = (plot, x, y) => {
  const [cx, cy] = plot.place(x, y);
  plot.sheet.path(`M${cx - 7} ${cy}L${cx} ${cy - 160}L${cx + 7} ${cy}`, "none", `stroke="${plot.line}" stroke-width="3"`).rect(cx - 21, cy - 182, 42, 21, 4, pale, 3, plot.line);
};
const bush = (plot, x, y) => {
  const [cx, cy] = plot.place(x, y);
  plot.sheet.line(`M${cx} ${cy}V${cy - 26}`, plot.line, 3).disc(cx, cy - 50, 25, 25, blue[1], 3, plot.line);
};
const plans = {
  stadium: plot => {
    mast(plot, 0.3, 0.3);
    plot.box(1.6, 0.6, 0, 6.8, 1.3, 2.1, blue).box(0.6, 1.6, 0, 1.3, 6.8, 2.1, blue);
    mast(plot, 9.2, 0.9);
    mast(plot, 0.9, 9.2);
    pitch(plot, 2.3, 2.3, 5.4, 5.4);
    plot.box(8.1, 1.6, 0, 1.3, 6.8, 1.2, blue).box(1.6, 8.1, 0, 6.8, 1.3, 1.2, blue);
    for (let i = 1; i < 6; ++i) plot.line3([[1.6 + i * 1.13, 9.4], [1.6 + i * 1.13, 9.4, 1.2]], 2.4, 0.7).line3([[9.4, 1.6 + i * 1.13], [9.4, 1.6 + i * 1.13, 1.2]], 2.4, 0.7);
    mast(plot, 9.6, 9.6);
  },
  camp: plot => {
    plot.box(2.4, 0.7, 0, 4.8, 2.2, 1.5, blue).windows("left", 2.9, 2.6, 7, 0.5, 0.6, 5, pale);
    bush(plot, 8.1, 1.2);
    bush(plot, 9.1, 1.8);
    pitch(plot, 1.4, 4, 7.6, 4.9);
    goal(plot, 1.7, 5.9);
    goal(plot, 8.7, 5.9);
    for (const [x, y] of [[3, 7.8], [3.7, 7.9], [4.4, 8]]) plot.sheet.disc(...plot.place(x, y), 9, 5, "none", 3, plot.line);
    mast(plot, 9.4, 3.6);
  },
  academy: plot => {
    plot.box(2.2, 0.8, 0, 6.2, 2.4, 2.4, blue);
    for (const z of [0.4, 1.4]) plot.windows("left", 3.2, 2.4, 8.2, z, 0.6, 7, pale).windows("right", 8.4, 1, 3, z, 0.6, 2, pale);
    bush(plot, 9.3, 1.6);
    plot.box(0.9, 3.2, 0, 2.6, 4, 1.5, blue).windows("right", 3.5, 3.5, 7, 0.5, 0.6, 3, pale).windows("left", 7.2, 1.6, 2.6, 0, 0.9, 1, pale);
    pitch(plot, 4.6, 4.8, 4.4, 3.9);
    goal(plot, 4.8, 6.2);
    goal(plot, 8.8, 6.2);
  },
  clinic: plot => {
    bush(plot, 0.9, 6.4);
    plot.box(2.6, 0.8, 0, 5.6, 3.4, 3, blue);
    for (const z of [0.5, 1.7]) plot.windows("right", 8.2, 1, 4, z, 0.7, 3, pale);
    const cross = [[-0.2, 0.6], [0.2, 0.6], [0.2, 0.2], [0.6, 0.2], [0.6, -0.2], [0.2, -0.2], [0.2, -0.6], [-0.2, -0.6], [-0.2, -0.2], [-0.6, -0.2], [-0.6, 0.2], [-0.2, 0.2]];
    plot.shape(cross.map(([u, v]) => [5.4 + u, 4.2, 2.25 + v]), pale, 3);
    plot.box(2, 4.2, 0, 5.6, 2.8, 1.4, blue).windows("left", 7, 2.2, 7.4, 0.4, 0.6, 5, pale);
    for (const [x, y] of [[9.2, 1.6], [8.6, 6], [6.4, 8.8]]) bush(plot, x, y);
  },
};
export const blueprints = Object.keys(plans);

export function blueprintSvg(name) {
  const sheet = new Sheet(860, 680);
  const plot = new Plot(sheet, 430, 190, 46, "#9fd0ff", 3.6);
  plot.floor(0, 0, 10, 10, "#1a3c6e8c", 0, 3, 'stroke-dasharray="16 12"');
  for (let i = 1; i < 10; ++i) plot.line3([[i, 0], [i, 10]], 1.2, 0.22).line3([[0, i], [10, i]], 1.2, 0.22);
  plans[name](plot);
  return sheet.svg();
}
