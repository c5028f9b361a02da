// Draws a player's face. The same seed gives the same man, whatever he wears:
//   faceSvg(17, ["#c01020", "#ffffff", "#102040"])
import { faceToSvgString, generate } from "facesjs";

const shirts = ["hockey", "hockey2", "hockey3", "hockey4"]; // They look like football shirts.

/** A small generator whose draws are the same on every machine. */
function seeded(seed) {
  let state = seed * 2654435761 >>> 0;
  return () => {
    state = state + 0x6D2B79F5 >>> 0;
    let x = Math.imul(state ^ state >>> 15, state | 1);
    x ^= x + Math.imul(x ^ x >>> 7, x | 61);
    return ((x ^ x >>> 14) >>> 0) / 4294967296;
  };
}

/** Qt paints rgba(…) as opaque black, so its opacity moves into an attribute of its own. */
const forQt = svg => svg
  .replace(/([a-z-]+)="rgba\(([^)]*),([^,)]*)\)"/g, (_, name, rgb, alpha) => `${name}="rgb(${rgb})" ${name.replace("-color", "")}-opacity="${alpha}"`)
  .replace(/([a-z-]+):\s*rgba\(([^)]*),([^,)]*)\)/g, (_, name, rgb, alpha) => `${name}:rgb(${rgb});${name.replace("-color", "")}-opacity:${alpha}`);

export function faceSvg(seed, teamColors) {
  const chance = Math.random;
  Math.random = seeded(seed); // The library takes no chance of our own.
  try {
    const face = generate({ accessories: { id: "none" }, jersey: { id: shirts[seed % shirts.length] }, teamColors }, { gender: "male" });
    return forQt(faceToSvgString(face));
  } finally {
    Math.random = chance;
  }
}
