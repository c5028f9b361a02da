// Makes what the server's pictures are put together from:
//   node localserver/pictures/build.mjs OUT
// OUT/emblems (white icons, to be tinted) and OUT/people/{people}/{age}/{n}.svg (a neck and a head in two lines, with room
// for a shirt in between).
import { mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { ages, layersSvg, peoples } from "../../assets/faces.mjs";

const require = createRequire(import.meta.url);
const here = dirname(fileURLToPath(import.meta.url));
const out = process.argv[2];
for (const folder of ["emblems", "people"]) rmSync(join(out, folder), { recursive: true, force: true });

const { icons, aliases } = JSON.parse(readFileSync(require.resolve("@iconify-json/game-icons/icons.json"), "utf8"));
mkdirSync(join(out, "emblems"), { recursive: true });
for (const name of readFileSync(join(here, "emblems.txt"), "utf8").split("\n").filter(line => line && !line.startsWith("#"))) {
  const icon = icons[name] ?? icons[aliases?.[name]?.parent];
  if (!icon) throw new Error(`The icon set has no "${name}".`);
  writeFileSync(join(out, `emblems/${name}.svg`), `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 512 512">${icon.body.replaceAll("currentColor", "#ffffff")}</svg>`);
}

/** How many young, grown and veteran men: enough that no two players of the catalogue share a face. */
const counts = { persian: [45, 140, 40], southern: [60, 150, 60], northern: [60, 135, 55], african: [40, 110, 40], eastern: [8, 16, 8] };
let seed = 1;
for (const people of Object.keys(peoples))
  for (const [i, age] of ages.entries()) {
    mkdirSync(join(out, `people/${people}/${age}`), { recursive: true });
    for (let n = 0; n < counts[people][i]; ++n)
      writeFileSync(join(out, `people/${people}/${age}/${n}.svg`), layersSvg(seed++, people, age).join("\n"));
  }
