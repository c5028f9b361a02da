// Draws what stands between two clubs before a match: their halves of the page, and the show in which they collide. What is
// white is tinted with a club's colour; home stands on the right, where reading starts.
const random = seed => () => {
  seed = (seed * 1664525 + 1013904223) >>> 0;
  return seed / 2 ** 32;
};
const night = "#060c18";
const svg = (x, y, width, height, body) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${x} ${y} ${width} ${height}" width="${width}" height="${height}">${body}</svg>`;
const stops = list => list.map(([offset, colour, opacity]) => `<stop offset="${offset}" stop-color="${colour}" stop-opacity="${opacity}"/>`).join("");
const line = (id, from, to, list) =>
  `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="${from[0]}" y1="${from[1]}" x2="${to[0]}" y2="${to[1]}">${stops(list)}</linearGradient>`;
const round = (id, x, y, r, list) => `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" cx="${x}" cy="${y}" r="${r}">${stops(list)}</radialGradient>`;
const path = (points, fill, opacity = 1) =>
  `<path d="M${points.map(([x, y]) => `${x.toFixed(0)},${y.toFixed(0)}`).join(" L")} Z" fill="${fill}" fill-opacity="${opacity}"/>`;
/** What of a shape lies within a convex one, whose corners follow each other clockwise. */
function within(points, frame) {
  return frame.reduce((shape, a, i) => {
    const b = frame[(i + 1) % frame.length];
    const depth = ([x, y]) => (b[0] - a[0]) * (y - a[1]) - (b[1] - a[1]) * (x - a[0]);
    return shape.flatMap((p, k) => {
      const q = shape[(k + 1) % shape.length];
      const [from, to] = [depth(p), depth(q)];
      const cut = from * to < 0 ? [[p[0] + (q[0] - p[0]) * from / (from - to), p[1] + (q[1] - p[1]) * from / (from - to)]] : [];
      return from >= 0 ? [p, ...cut] : cut;
    });
  }, points);
}
const clipped = (points, frame, fill, opacity) => {
  const left = within(points, frame);
  return left.length > 2 ? path(left, fill, opacity) : "";
};
const polar = (x, y, r, angle) => [x + r * Math.cos(angle), y + r * Math.sin(angle)];

// The next-match page: one half each, 980 × 1340, leaning towards the other.
const homeHalf = [[160, 0], [980, 0], [980, 1340], [0, 1340]];
const awayHalf = [[0, 0], [980, 0], [820, 1340], [0, 1340]];
const halfSvg = shape =>
  svg(0, 0, 980, 1340, `<defs>${line("g", [0, 0], [0, 1340], [[0, "#fff", 0.55], [0.3, "#fff", 0.95], [0.62, "#fff", 0.7], [1, "#fff", 0]])}</defs>${path(shape, "url(#g)")}`);
/** Rays out of the crest, the seam, and a shade on which white letters can be read whatever the club wears. */
function halfLightSvg(shape, isHome) {
  const crest = isHome ? 560 : 420;
  const seam = isHome ? [[160, 0], [167, 0], [7, 1340], [0, 1340]] : [[973, 0], [980, 0], [820, 1340], [813, 1340]];
  const [near, far] = isHome ? [70, 560] : [910, 420];
  let rays = "";
  for (let i = 0; i < 20; ++i) {
    const angle = i * Math.PI / 10;
    rays += clipped([[crest, 560], polar(crest, 560, 1700, angle), polar(crest, 560, 1700, angle + 0.155)], shape, "url(#r)");
  }
  return svg(0, 0, 980, 1340, `<defs>
${line("s", [near, 560], [far, 620], [[0, night, 0.6], [0.62, night, 0.5], [1, night, 0]])}
${line("b", [0, 720], [0, 960], [[0, night, 0], [1, night, 0.5]])}
${round("r", crest, 560, 760, [[0, "#fff", 0.16], [1, "#fff", 0]])}
${line("e", [0, 0], [0, 1340], [[0, "#fff", 0], [0.4, "#fff", 0.75], [1, "#fff", 0]])}</defs>
${path(shape, "url(#s)")}${path(shape, "url(#b)")}${rays}${path(seam, "url(#e)")}`);
}

const letters = `<path d="M0,0 L78,0 L122,196 L170,0 L246,0 L160,300 L84,300 Z"/><path transform="translate(262 0)" d="M52,0 L226,0 L214,70 L84,70 L78,112 L172,112 L214,158 L200,254 L150,300 L-14,300 L-2,230 L128,230 L134,186 L42,186 L0,140 L14,40 Z"/>`;
const versusSvg = svg(0, 0, 600, 380, `<defs>${line("g", [0, 0], [0, 300], [[0, "#fff6dc", 1], [0.47, "#ffd066", 1], [0.5, "#ffb238", 1], [1, "#f07b1d", 1]])}</defs>
<g transform="translate(70 40) skewX(-8)" stroke-linejoin="round"><g transform="translate(10 14)" fill="#050a14" stroke="#050a14" stroke-width="34" opacity="0.75">${letters}</g>
<g fill="#0a1220" stroke="#0a1220" stroke-width="34">${letters}</g><g fill="url(#g)">${letters}</g></g>`);

// The show: home's blade, in the units of a stage 1800 wide; the other side is the same, turned by half.
const blade = [[380, 1085], [2600, 542], [2600, 2086], [0, 1464]];
const stage = body => svg(0, 440, 2600, 1700, body);
const bladeShadeSvg = stage(`<defs>${line("d", [1700, 0], [700, 0], [[0, night, 0], [0.5, night, 0.5], [1, night, 0.7]])}</defs>${path(blade, "url(#d)")}`);
function bladeLightSvg() {
  let dots = "";
  for (let row = 0; row < 9; ++row)
    for (let column = 0; column < 44; ++column) {
      const x = 2580 - column * 48 - (row % 2) * 24;
      const r = 11 - row * 0.9 - column * 0.11;
      if (r > 1.5)
        dots += `<circle cx="${x}" cy="${(570 + (2580 - x) * 0.2446 + row * 40).toFixed(0)}" r="${r.toFixed(1)}"/>`;
    }
  return stage(`<defs>${round("h", 1700, 1300, 760, [[0, "#fff", 0.36], [0.5, "#fff", 0.12], [1, "#fff", 0]])}
${line("t", [0, 640], [0, 1160], [[0, night, 0.55], [1, night, 0]])}</defs>
${path(blade, "url(#t)")}${path(blade, "url(#h)")}<g fill="#fff" fill-opacity="0.14">${dots}</g>
${path([[380, 1085], [2600, 542], [2600, 554], [390, 1088], [14, 1464], [0, 1464]], "#fff", 0.85)}${path([[0, 1457], [2600, 2079], [2600, 2086], [0, 1464]], "#fff", 0.9)}`);
}
/** What a club that charges in leaves behind it. */
function rushSvg() {
  const next = random(3);
  let streaks = "";
  for (let i = 0; i < 46; ++i) {
    const x = 400 + next() * 1600, y = 1050 + next() * 850;
    const length = 500 + next() * 1000, thick = 3 + next() * 16;
    const fall = (y - 1300) / 2600 * length;
    const streak = [[x, y], [x + length * 0.3, y + fall * 0.3 - thick], [x + length, y + fall], [x + length * 0.3, y + fall * 0.3 + thick]];
    streaks += clipped(streak, blade, "#fff", (0.16 + next() * 0.55).toFixed(2));
  }
  return stage(streaks);
}

// The second half: home's arrow at the other goal, for the clubs have changed ends. The away club's is the same, turned by
// half.
const arrowShaft = [[600, 940], [2600, 940], [2600, 1640], [600, 1640]];
const arrowHead = [[600, 830], [600, 1750], [70, 1290]];
const arrow = [[2600, 940], [600, 940], [600, 830], [70, 1290], [600, 1750], [600, 1640], [2600, 1640]];
const arrowStage = body => svg(0, 800, 2600, 980, body);
function arrowLightSvg() {
  let chevrons = "";
  for (let x = 250; x < 2500; x += 380) {
    const chevron = [[x, 1290], [x + 530, 830], [x + 690, 830], [x + 160, 1290], [x + 690, 1750], [x + 530, 1750]];
    chevrons += clipped(chevron, arrowShaft, "#fff", 0.11) + clipped(chevron, arrowHead, "#fff", 0.11);
  }
  return arrowStage(`<defs>${line("l", [0, 830], [0, 1750], [[0, "#fff", 0.2], [0.45, "#fff", 0], [1, night, 0.32]])}</defs>${path(arrow, "url(#l)")}${chevrons}
<path d="M${arrow.map(point => point.join(",")).join(" L")}" fill="none" stroke="#fff" stroke-opacity="0.92" stroke-width="9" stroke-linejoin="miter"/>`);
}
const arrowShadeSvg = arrowStage(`<defs>${round("d", 800, 1290, 620, [[0, night, 0.62], [0.45, night, 0.46], [1, night, 0]])}</defs>${path(arrow, "url(#d)")}`);
function arrowRushSvg() {
  const next = random(11);
  let streaks = "";
  for (let i = 0; i < 40; ++i) {
    const x = 560 + next() * 1400, y = 960 + next() * 660;
    const length = 500 + next() * 900, thick = 3 + next() * 14;
    streaks += clipped([[x, y], [x + length * 0.3, y - thick], [x + length, y], [x + length * 0.3, y + thick]], arrowShaft, "#fff", (0.16 + next() * 0.5).toFixed(2));
  }
  return arrowStage(streaks);
}

/** A light with rays around it, `size` wide. */
function raysSvg(size, seed, list, inner) {
  const next = random(seed);
  const middle = size / 2;
  let rays = "";
  for (let i = 0; i < 44; ++i) {
    const angle = (i + next() * 0.7) / 44 * 2 * Math.PI;
    const reach = middle * (0.55 + next() * 0.42);
    rays += path([polar(middle, middle, middle * inner, angle - 0.05), polar(middle, middle, reach, angle), polar(middle, middle, middle * inner, angle + 0.05)], "url(#c)");
  }
  return svg(0, 0, size, size, `<defs>${round("c", middle, middle, middle, list)}</defs><circle cx="${middle}" cy="${middle}" r="${middle}" fill="url(#c)"/>${rays}`);
}
const seamSvg = svg(0, 0, 2000, 120, `<defs>${line("g", [0, 0], [2000, 0], [[0, "#ffb238", 0], [0.25, "#ffb238", 0.6], [0.5, "#fff", 1], [0.75, "#ffb238", 0.6], [1, "#ffb238", 0]])}</defs>
${path([[0, 60], [1000, 18], [2000, 60], [1000, 102]], "url(#g)", 0.35)}${path([[0, 60], [1000, 42], [2000, 60], [1000, 78]], "url(#g)")}${path([[200, 60], [1000, 51], [1800, 60], [1000, 69]], "#fff")}`);

const redCardSvg = svg(0, 0, 100, 100, `<defs>${line("r", [25, 13], [45, 87], [[0, "#ff7a74", 1], [0.45, "#e5484d", 1], [1, "#a8262f", 1]])}</defs><g transform="rotate(12 50 50)"><rect x="25" y="13" width="50" height="74" rx="9" fill="url(#r)"/><rect x="25" y="13" width="50" height="74" rx="9" fill="none" stroke="#fff" stroke-opacity="0.45" stroke-width="3"/></g>`);

/** The light board behind the touchline: lamps that are off. */
function boardSvg() {
  let lamps = "";
  for (let y = 6; y < 122; y += 11) for (let x = 6; x < 1800; x += 11) lamps += `M${x} ${y}h4v4h-4z`;
  return svg(0, 0, 1800, 122, `<defs>${line("g", [0, 0], [0, 122], [[0, "#0a1322", 1], [0.5, "#050a14", 1], [1, "#03060d", 1]])}</defs><rect width="1800" height="122" fill="url(#g)"/><path fill="#8fb2e8" fill-opacity="0.09" d="${lamps}"/>`);
}
/** What a goal sends over the page. */
const waveSvg = svg(0, 0, 1000, 1000, `<defs>${round("r", 500, 500, 500, [[0.72, "#fff", 0], [0.93, "#fff", 0.9], [0.97, "#fff", 0.5], [1, "#fff", 0]])}</defs><circle cx="500" cy="500" r="500" fill="url(#r)"/>`);
/** A beam of a floodlight, out of the middle of its upper edge. */
const beamSvg = svg(0, 0, 400, 1600, `<defs>${line("b", [0, 0], [0, 1600], [[0, "#fff", 0.9], [1, "#fff", 0]])}</defs>${path([[190, 0], [0, 1600], [400, 1600], [210, 0]], "url(#b)", 0.5)}${path([[194, 0], [110, 1600], [290, 1600], [206, 0]], "url(#b)", 0.5)}`);

/** The side of the score's plate that wears a club's colour: home's looks to the right. */
const pointSvg = isHome => svg(0, 0, 74, 218, `<defs>${line("g", [0, 0], [0, 218], [[0, "#fff", 1], [0.5, "#e4e4e4", 1], [0.5, "#cfcfcf", 1], [1, "#b4b4b4", 1]])}</defs>
<g transform="${isHome ? "" : "translate(74 0) scale(-1 1)"}"><path fill="url(#g)" d="M0 0C14 0 20 6 26 20L70 98Q76 109 70 120L26 198C20 212 14 218 0 218Z"/></g>`);

export const matchday = {
  "half-home": halfSvg(homeHalf),
  "half-away": halfSvg(awayHalf),
  "half-light-home": halfLightSvg(homeHalf, true),
  "half-light-away": halfLightSvg(awayHalf, false),
  versus: versusSvg,
  blade: stage(path(blade, "#fff")),
  "blade-shade": bladeShadeSvg,
  "blade-light": bladeLightSvg(),
  rush: rushSvg(),
  arrow: arrowStage(path(arrow, "#fff")),
  "arrow-light": arrowLightSvg(),
  "arrow-shade": arrowShadeSvg,
  "arrow-rush": arrowRushSvg(),
  seam: seamSvg,
  burst: raysSvg(1600, 5, [[0, "#fff", 0.95], [0.22, "#ffe2a0", 0.7], [0.5, "#ffb238", 0.22], [1, "#ffb238", 0]], 0.21),
  flash: raysSvg(1600, 9, [[0, "#fff", 1], [0.12, "#fffbe8", 0.85], [0.35, "#7df0b8", 0.3], [1, "#27b57a", 0]], 0.05),
  "red-card": redCardSvg,
  board: boardSvg(),
  wave: waveSvg,
  beam: beamSvg,
  "point-home": pointSvg(true),
  "point-away": pointSvg(false),
};
