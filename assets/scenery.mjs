// Draws the ground that pages stand on, 1800 × 3900: a stadium at night, seen from the touchline. Everything lies on it,
// so nothing in it is bright.
const random = seed => () => {
  // A small generator of its own, so that every build draws the same crowd.
  seed = (seed * 1664525 + 1013904223) >>> 0;
  return seed / 2 ** 32;
};
const stops = list => list.map(([offset, colour, opacity = 1]) => `<stop offset="${offset}" stop-color="${colour}" stop-opacity="${opacity}"/>`).join("");
const light = (id, x, y, r, colour, strength) =>
  `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" cx="${x}" cy="${y}" r="${r}">${stops([[0, colour, strength], [0.25, colour, strength * 0.55], [0.55, colour, strength * 0.18], [1, colour, 0]])}</radialGradient>`;
const down = (id, list) => `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stops(list)}</linearGradient>`;
const all = fill => `<rect width="1800" height="3900" fill="${fill}"/>`;

const horizon = 1270;
/** Mown stripes that run away from the player. */
function stripes() {
  const count = 9, bottom = 4200, top = 2000;
  return Array.from({ length: count }, (_, i) => i).filter(i => i % 2 === 0).map(i => {
    const at = (share, width) => 900 + (share - 0.5) * width;
    const [a, b] = [i / count, (i + 1) / count];
    return `<polygon points="${at(a, top)},${horizon} ${at(b, top)},${horizon} ${at(b, bottom)},3900 ${at(a, bottom)},3900" fill="url(#stripe)"/>`;
  }).join("");
}
/** Rows of people, of whom one sees some faces. Nothing smaller: a spark beside a Persian letter reads as its dot. */
function crowd() {
  const next = random(7);
  let dots = "";
  for (let row = 0; row < 22; ++row) {
    const depth = 1 - row / 22;
    for (let x = next() * 40; x < 1800; x += 16 + next() * 62) {
      const rise = ((x - 900) / 900) ** 2 * 60;
      const y = horizon - 96 - row * 25 - rise + next() * 16;
      const strength = (0.02 + next() * 0.1) * depth;
      dots += `<circle cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" r="${(6 + next() * 3).toFixed(1)}" fill="#9dbbe8" fill-opacity="${strength.toFixed(3)}"/>`;
    }
  }
  return dots;
}
/** Light that falls from the lamps in both corners. */
function beams() {
  const beam = (x, from, to) => `<polygon points="${x - 50},-60 ${x + 50},-60 ${to},2900 ${from},2900" fill="url(#beam)"/>`;
  return beam(20, 1000, 1420) + beam(20, 1650, 2250) + beam(1780, 380, 800) + beam(1780, -450, 150);
}

/** With `floodlit` as the game opens: all lamps are on. */
export const stadiumSvg = (floodlit = false) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1800 3900" width="1800" height="3900"><defs>
${down("sky", [[0, "#0d1a31"], [0.24, "#0b1628"], [0.33, "#0a1422"], [1, "#0a1422"]])}
${down("grass", [[0, "#0c4033"], [0.3, "#0a2f29"], [1, "#051a1a"]])}
${down("stripe", [[0, "#2fc48a", 0.09], [0.5, "#2fc48a", 0.045], [1, "#2fc48a", 0.02]])}
<linearGradient id="boards">${stops([[0, "#27b57a", 0.1], [0.25, "#4aa8ff", 0.2], [0.5, "#ffb238", 0.22], [0.75, "#27b57a", 0.2], [1, "#4aa8ff", 0.1]])}</linearGradient>
${down("beam", [[0, "#ffffff", 0.2], [0.45, "#ffffff", 0.07], [1, "#ffffff", 0]])}
${down("edge", [[0, "#04070d", 0], [1, "#04070d", 0.55]])}
${light("left", 60, 0, 1500, "#8dbbff", 0.34)}
${light("right", 1740, 0, 1500, "#8dbbff", 0.34)}
${light("spot", 900, horizon + 200, 1200, "#4fe0a4", 0.13)}
</defs>
${all("url(#sky)")}
${crowd()}
<rect y="${horizon - 54}" width="1800" height="46" fill="url(#boards)"/>
${all("url(#left)")}${all("url(#right)")}
<rect y="${horizon}" width="1800" height="${3900 - horizon}" fill="url(#grass)"/>
${stripes()}
<g fill="none" stroke="#ffffff" stroke-opacity="0.08"><path stroke-width="7" d="M0,${horizon + 4} H1800"/>
<ellipse stroke-width="10" cx="900" cy="2540" rx="820" ry="330"/><path stroke-width="10" d="M0,2540 H1800"/></g>
<ellipse cx="900" cy="2540" rx="22" ry="10" fill="#ffffff" fill-opacity="0.12"/>
${all("url(#spot)")}
${floodlit ? beams() : ""}
<rect y="2700" width="1800" height="1200" fill="url(#edge)"/></svg>`;

/** Light that comes into a row from where reading starts, white, to be tinted. */
export const edgeSvg = () => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 450 143" width="450" height="143"><defs>
<linearGradient id="edge" x1="1" y1="0" x2="0" y2="0">${stops([[0, "#ffffff", 1], [0.55, "#ffffff", 0.28], [1, "#ffffff", 0]])}</linearGradient>
</defs><path d="M0 0H428a22 22 0 0 1 22 22V121a22 22 0 0 1 -22 22H0z" fill="url(#edge)"/></svg>`;
