// Reads the outline of a few letters out of a font, for words that are drawings:
//   wordPath("fonts/Black.ttf", [0xfe97, 0xfee0]) → SVG path, a thousand units to the type's size, from the right to the left
import { readFileSync } from "node:fs";

/** `forms`: letters in the joined forms in which they stand in the word. */
export function wordPath(file, forms) {
  const font = new Font(readFileSync(file));
  let x = 0;
  const letters = forms.map(code => {
    const glyph = font.glyphOf(code);
    x -= font.advance(glyph);
    return font.outline(glyph).map(contour => contour.map(p => ({ ...p, x: p.x + x })));
  });
  const scale = 1000 / font.unitsPerEm;
  return letters.flat().map(contour => toPath(contour, scale)).join("");
}

/** Quadratic curves with points left out where they lie halfway between two others. */
function toPath(points, scale) {
  const at = p => `${+(p.x * scale).toFixed(1)} ${+(-p.y * scale).toFixed(1)}`;
  const half = (a, b) => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2, on: true });
  const first = points.findIndex(p => p.on);
  const ring = first < 0 ? [half(points.at(-1), points[0]), ...points] : [...points.slice(first), ...points.slice(0, first)];
  let path = `M${at(ring[0])}`;
  for (let i = 1; i <= ring.length; ++i) {
    const p = ring[i % ring.length];
    if (p.on) path += `L${at(p)}`;
    else {
      const next = ring[(i + 1) % ring.length];
      path += `Q${at(p)} ${at(next.on ? next : half(p, next))}`;
      if (next.on) ++i;
    }
  }
  return path + "Z";
}

class Font {
  constructor(data) {
    this.data = data;
    this.tables = {};
    for (let i = 0; i < data.readUInt16BE(4); ++i) {
      const at = 12 + 16 * i;
      this.tables[data.toString("latin1", at, at + 4)] = data.readUInt32BE(at + 8);
    }
    this.unitsPerEm = data.readUInt16BE(this.tables.head + 18);
    this.longOffsets = data.readUInt16BE(this.tables.head + 50) === 1;
    this.widths = data.readUInt16BE(this.tables.hhea + 34);
  }

  glyphOf(code) {
    const { data, tables: { cmap } } = this;
    for (let i = 0; i < data.readUInt16BE(cmap + 2); ++i) {
      const table = cmap + data.readUInt32BE(cmap + 8 + 8 * i);
      if (data.readUInt16BE(table) !== 4) continue;
      const count = data.readUInt16BE(table + 6) / 2;
      for (let s = 0; s < count; ++s) {
        const end = data.readUInt16BE(table + 14 + 2 * s), start = data.readUInt16BE(table + 16 + 2 * (count + s));
        if (code < start || code > end) continue;
        const delta = data.readInt16BE(table + 16 + 2 * (2 * count + s)), rangeAt = table + 16 + 2 * (3 * count + s);
        const range = data.readUInt16BE(rangeAt);
        const glyph = range ? data.readUInt16BE(rangeAt + range + 2 * (code - start)) : code;
        return glyph && (glyph + delta) & 0xffff;
      }
    }
    throw new Error(`The font has no letter ${code.toString(16)}.`);
  }

  advance(glyph) { return this.data.readUInt16BE(this.tables.hmtx + 4 * Math.min(glyph, this.widths - 1)); }

  outline(glyph) {
    const { data, tables: { loca, glyf } } = this;
    const offset = i => (this.longOffsets ? data.readUInt32BE(loca + 4 * i) : 2 * data.readUInt16BE(loca + 2 * i));
    if (offset(glyph) === offset(glyph + 1)) return [];
    let at = glyf + offset(glyph);
    const contours = data.readInt16BE(at);
    at += 10;
    if (contours < 0) return this.composite(at);
    const ends = Array.from({ length: contours }, (_, i) => data.readUInt16BE(at + 2 * i));
    at += 2 * contours;
    at += 2 + data.readUInt16BE(at);
    const count = ends.at(-1) + 1, flags = [];
    while (flags.length < count) {
      const flag = data[at++];
      flags.push(flag);
      if (flag & 8) for (let repeat = data[at++]; repeat > 0; --repeat) flags.push(flag);
    }
    const values = (short, same) => {
      let value = 0;
      return flags.map(flag => {
        if (flag & short) value += flag & same ? data[at++] : -data[at++];
        else if (!(flag & same)) { value += data.readInt16BE(at); at += 2; }
        return value;
      });
    };
    const xs = values(2, 16), ys = values(4, 32);
    const points = flags.map((flag, i) => ({ x: xs[i], y: ys[i], on: Boolean(flag & 1) }));
    return ends.map((end, i) => points.slice(i ? ends[i - 1] + 1 : 0, end + 1));
  }

  /** A letter and its dots, each a glyph of its own. */
  composite(at) {
    const { data } = this, parts = [];
    for (let more = true; more;) {
      const flags = data.readUInt16BE(at), glyph = data.readUInt16BE(at + 2);
      at += 4;
      const [x, y] = flags & 1 ? [data.readInt16BE(at), data.readInt16BE(at + 2)] : [data.readInt8(at), data.readInt8(at + 1)];
      at += flags & 1 ? 4 : 2;
      let [a, b, c, d] = [1, 0, 0, 1];
      const number = () => { at += 2; return data.readInt16BE(at - 2) / 16384; };
      if (flags & 8) a = d = number();
      else if (flags & 0x40) [a, d] = [number(), number()];
      else if (flags & 0x80) [a, b, c, d] = [number(), number(), number(), number()];
      parts.push(...this.outline(glyph).map(contour => contour.map(p => ({ x: a * p.x + c * p.y + x, y: b * p.x + d * p.y + y, on: p.on }))));
      more = Boolean(flags & 0x20);
    }
    return parts;
  }
}
