// The pencil box of all drawings made here. A sheet collects shapes and the colours that run through them:
//   const sheet = new Sheet(800, 800);
//   sheet.solid("M70 236 H640 …", sheet.down("#fff3c4", "#ffd25a", "#e08a17"), 26);
//   return sheet.svg();
// Everything has one dark edge and is lit from above on the left, so that all of it belongs together. Qt's SVG can neither
// clip nor blur: shapes end where they must.

export const ink = "#0a111e";

/** Dark, deep, middle, light and shining tone. */
export const metals = {
  gold: ["#6b3a05", "#c77f12", "#f3b52f", "#ffe9a6", "#fffbe6"],
  silver: ["#34435a", "#7f92ad", "#b3c2d6", "#eef4fb", "#ffffff"],
  bronze: ["#4a2212", "#9a5a34", "#cf8554", "#ffd9bd", "#fff1e6"],
  iron: ["#2b3443", "#5b6779", "#8b98aa", "#dfe6ef", "#ffffff"],
};

export class Sheet {
  constructor(width, height, left = 0, top = 0) {
    this.box = [left, top, width, height];
    this.colours = [];
    this.shapes = [];
  }

  /** Tones are "#rrggbb", or [place, tone, opacity] where they do not stand evenly. Each returns a fill. */
  down(...tones) { return this.#colour("linear", 'x1="0" y1="0" x2="0" y2="1"', tones); }
  across(...tones) { return this.#colour("linear", 'x1="0" y1="0" x2="1" y2="0"', tones); }
  slanted(...tones) { return this.#colour("linear", 'x1="0" y1="0" x2="0.7" y2="1"', tones); }
  /** In units of the sheet, for one light over many shapes. */
  between([x1, y1], [x2, y2], ...tones) {
    return this.#colour("linear", `gradientUnits="userSpaceOnUse" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}"`, tones);
  }
  round(x, y, radius, ...tones) {
    return this.#colour("radial", `gradientUnits="userSpaceOnUse" cx="${x}" cy="${y}" r="${radius}"`, tones);
  }
  #colour(kind, where, tones) {
    const stops = tones.map((tone, i) => {
      const [place, colour, opacity = 1] = Array.isArray(tone) ? tone : [i / Math.max(tones.length - 1, 1), tone];
      return `<stop offset="${+place.toFixed(3)}" stop-color="${colour}"${opacity < 1 ? ` stop-opacity="${+opacity.toFixed(3)}"` : ""}/>`;
    });
    const made = `${where}>${stops.join("")}</${kind}Gradient>`;
    let index = this.colours.findIndex(known => known[1] === made && known[0] === kind);
    if (index < 0) index = this.colours.push([kind, made]) - 1;
    return `url(#c${index})`;
  }
  /** Metal that is turned on a lathe: lit from the left, with a gleam. */
  turned([dark, deep, middle, light, shine]) {
    return this.across([0, dark], [0.1, deep], [0.27, light], [0.36, shine], [0.47, light], [0.68, middle], [0.88, dark], [1, deep]);
  }

  /** "#rrggbbaa" too, which Qt's SVG does not know. */
  #fill(fill) { return fill.length === 9 && fill[0] === "#" ? `fill="${fill.slice(0, 7)}" fill-opacity="${+(parseInt(fill.slice(7), 16) / 255).toFixed(2)}"` : `fill="${fill}"`; }

  add(markup) { this.shapes.push(markup); return this; }
  path(d, fill = "none", more = "") { return this.add(`<path d="${d}" ${this.#fill(fill)}${more && " " + more}/>`); }
  line(d, colour, width, opacity = 1) {
    return this.path(d, "none", `stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"${opacity < 1 ? ` stroke-opacity="${opacity}"` : ""}`);
  }
  /** A shape with its dark edge; `depth` is how far its body stands out below it. */
  solid(d, fill, edge = 24, depth = 0, colour = ink) {
    const around = `stroke="${colour}" stroke-width="${edge}" stroke-linejoin="round"`;
    for (let y = depth; y > 0; y -= edge / 2) this.path(d, colour, `${around} transform="translate(0 ${y})"`);
    return this.path(d, colour, around).path(d, fill);
  }
  rect(x, y, width, height, radius, fill, edge = 0, colour = ink) {
    return this.add(`<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" ${this.#fill(fill)}${edge ? ` stroke="${colour}" stroke-width="${edge}"` : ""}/>`);
  }
  disc(x, y, rx, ry, fill, edge = 0, colour = ink) {
    return this.add(`<ellipse cx="${round(x)}" cy="${round(y)}" rx="${round(rx)}" ry="${round(ry)}" ${this.#fill(fill)}${edge ? ` stroke="${colour}" stroke-width="${edge}"` : ""}/>`);
  }
  shade(x, y, rx, ry, opacity = 0.5) { return this.add(`<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="#030a10" fill-opacity="${opacity}"/>`); }
  gleam(d, opacity = 0.5) { return this.path(d, "#ffffff", `fill-opacity="${opacity}"`); }
  /** Whatever `draw` adds, moved, turned and grown together. */
  group(transform, draw) {
    this.add(`<g transform="${transform}">`);
    draw(this);
    return this.add("</g>");
  }
  star(x, y, radius, fill, edge = 0, colour = ink) {
    return edge ? this.solid(starPath(x, y, radius), fill, edge, 0, colour) : this.path(starPath(x, y, radius), fill);
  }
  /** A four-pointed glint. */
  glint(x, y, radius, colour = "#ffffff", opacity = 1) {
    const r = radius;
    return this.path(`M${x} ${y - r}Q${x} ${y} ${x + r} ${y}Q${x} ${y} ${x} ${y + r}Q${x} ${y} ${x - r} ${y}Q${x} ${y} ${x} ${y - r}Z`, colour, `fill-opacity="${opacity}"`);
  }
  /** Its middle patch looks past us to the right and up, and is turned by `turn`. */
  ball(x, y, radius, turn = 0.2) {
    this.disc(x, y, radius * 1.08, radius * 1.08, ink);
    this.disc(x, y, radius, radius, this.round(x - radius * 0.3, y - radius * 0.4, radius * 1.5, [0, "#ffffff"], [0.6, "#eaf1fa"], [1, "#8fa3c2"]));
    const { seams, patches } = ballPattern(turn);
    const at = ([a, b]) => `${round(x + a * radius)} ${round(y + b * radius)}`;
    for (const seam of seams) this.path(`M${seam.map(at).join("L")}`, "none", `stroke="#12203a" stroke-width="${round(radius * 0.075)}"`);
    for (const patch of patches) this.path(`M${patch.map(at).join("L")}Z`, "#12203a", `stroke="#12203a" stroke-width="${round(radius * 0.05)}" stroke-linejoin="round"`);
    return this.add(`<circle cx="${x}" cy="${y}" r="${round(radius * 1.04)}" fill="none" stroke="${ink}" stroke-width="${round(radius * 0.085)}"/>`);
  }

  /** What is drawn so far, to be put on another sheet with `add`. Its colours keep their names by `prefix`. */
  body(prefix) {
    const defs = this.colours.map(([kind, made], i) => `<${kind}Gradient id="c${i}" ${made}`).join("");
    return `<defs>${defs}</defs>${this.shapes.join("")}`.replaceAll(/(id="|url\(#)c(\d+)/g, `$1${prefix}$2`);
  }
  svg() {
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${this.box.join(" ")}" width="${this.box[2]}" height="${this.box[3]}">${this.body("c")}</svg>`;
  }
}

export const round = value => +value.toFixed(1);

export function starPath(x, y, radius, inner = 0.52, points = 5) {
  const corners = Array.from({ length: 2 * points }, (_, i) => {
    const angle = Math.PI * (i / points - 0.5), r = i % 2 ? radius * inner : radius;
    return `${round(x + Math.cos(angle) * r)} ${round(y + Math.sin(angle) * r)}`;
  });
  return `M${corners.join("L")}Z`;
}

/** The same numbers on every machine: a drawing must not change from build to build. */
export function chance(seed) {
  let state = seed;
  return () => ((state = state * 16807 % 2147483647) - 1) / 2147483646;
}

/** Lighter with a share above 0, darker below. */
export function shaded(colour, share) {
  const parts = [1, 3, 5].map(at => parseInt(colour.slice(at, at + 2), 16));
  const goal = share > 0 ? 255 : 0, by = Math.abs(share);
  return "#" + parts.map(part => Math.round(part + (goal - part) * by).toString(16).padStart(2, "0")).join("");
}
export function mixed(a, b, share) {
  const part = (colour, at) => parseInt(colour.slice(at, at + 2), 16);
  return "#" + [1, 3, 5].map(at => Math.round(part(a, at) * (1 - share) + part(b, at) * share).toString(16).padStart(2, "0")).join("");
}

/** A real ball: twelve dark patches and the seams between them, as one sees them from the front. */
function ballPattern(turn) {
  const gold = (1 + Math.sqrt(5)) / 2;
  const length = Math.hypot(1, gold);
  const corners = [];
  for (const a of [-1, 1]) for (const b of [-gold, gold]) corners.push([0, a, b], [a, b, 0], [b, 0, a]);
  const turned = (a, b, angle) => [a * Math.cos(angle) - b * Math.sin(angle), a * Math.sin(angle) + b * Math.cos(angle)];
  const spin = ([x, y, z]) => {
    [y, z] = turned(y, z, Math.atan(1 / gold)); // one patch looks at us
    [x, y] = turned(x, y, turn);
    [x, z] = turned(x, z, -0.16);
    [y, z] = turned(y, z, 0.1);
    return [x / length, y / length, z / length];
  };
  const all = corners.map(spin);
  const dot = (a, b) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
  const onBall = p => p.map(v => v / Math.hypot(...p));
  const along = (a, b, share) => onBall(a.map((v, i) => v + (b[i] - v) * share));
  const near = a => all.filter(b => b !== a && dot(a, b) > 0.4);
  // What lies behind the edge is drawn on it.
  const seen = ([x, y, z]) => (z >= 0 ? [x, y] : [x / Math.hypot(x, y), y / Math.hypot(x, y)]);
  const patches = [], seams = [];
  for (const a of all) {
    const others = near(a);
    if (a[2] > -0.3) {
      const side = onBall(others[0].map((v, i) => v - a[i] * dot(a, others[0])));
      const up = [a[1] * side[2] - a[2] * side[1], a[2] * side[0] - a[0] * side[2], a[0] * side[1] - a[1] * side[0]];
      const round = others.map(b => [Math.atan2(dot(b, up), dot(b, side)), along(a, b, 0.3)]).sort((p, q) => p[0] - q[0]).map(p => p[1]);
      const edge = round.flatMap((p, i) => [0, 0.25, 0.5, 0.75].map(share => along(p, round[(i + 1) % 5], share)));
      if (edge.some(p => p[2] > 0.02)) patches.push(edge.map(seen));
    }
    for (const b of others)
      if (all.indexOf(a) < all.indexOf(b)) {
        const seam = [0.28, 0.4, 0.5, 0.6, 0.72].map(share => along(a, b, share)).filter(p => p[2] > 0);
        if (seam.length > 1) seams.push(seam.map(seen));
      }
  }
  return { seams, patches };
}
