// Turns what npm installed into files that the build makes resources of:
//   node assets/build.mjs OUT
// OUT/fonts, OUT/icons (by the game's own names, white, to be tinted), OUT/flags, OUT/club (kits and logos by id), OUT/cards
// (their frames by tier, position chips), OUT/prizes (chests, cups, presents, currencies), OUT/heroes (what popups are
// about), OUT/medallions, OUT/goods and OUT/packs (what is sold), OUT/wordmark (the game's name and icon), OUT/squad (what the
// squad's cards wear, and the pitch), OUT/career (a man's contract and level), OUT/walkout, OUT/matchday (two clubs that
// meet), OUT/luckybox (where chests are opened), OUT/scenery, OUT/moods, OUT/coach and OUT/faces (a dozen players for trying
// things out).
import { cpSync, mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";
import { bannerSvg, edgeSvg as cardEdgeSvg, glowSvg, lightSvg, outlineSvg, playerSvg, positionSvg, positions, shadowSvg, tiers, upgradeSvg } from "./cards.mjs";
import { career } from "./career.mjs";
import { chests, chestSvg } from "./chests.mjs";
import { blueprints, blueprintSvg, clubhouseSvg } from "./clubhouse.mjs";
import { blankKitSvg, blankLogoSvg, kitStrokeSvg, kitSvg, kits, logoSvg, logos } from "./club.mjs";
import { coachSvg } from "./coach.mjs";
import { cupSvg, plinths, plinthSvg, podiumSvg } from "./cups.mjs";
import { faceSvg, teamSvg } from "./faces.mjs";
import { fansSvg } from "./fans.mjs";
import { goods, goodSvg } from "./goods.mjs";
import { heroes } from "./heroes.mjs";
import { luckybox } from "./luckybox.mjs";
import { medallions, medallionSvg } from "./medallions.mjs";
import { matchday } from "./matchday.mjs";
import { moods, moodSvg } from "./moods.mjs";
import { packSvg, wrappers } from "./packs.mjs";
import { bowSvg, openBackSvg, openFrontSvg, papers, presentSvg, shaftSvg } from "./presents.mjs";
import { currencies, currencySvg, rankSvg, ranks } from "./prizes.mjs";
import { fingerSvg, revealSvg, shadeSvg } from "./reveal.mjs";
import { edgeSvg, stadiumSvg } from "./scenery.mjs";
import { squad } from "./squad.mjs";
import { suitcaseBackSvg, suitcaseFrontSvg } from "./suitcase.mjs";
import { walkout } from "./walkout.mjs";
import { iconBackSvg, iconFrontSvg, iconSvg, wordmarkSvg } from "./wordmark.mjs";

const require = createRequire(import.meta.url);
const here = dirname(fileURLToPath(import.meta.url));
const packageFolder = name => dirname(require.resolve(`${name}/package.json`));
const out = process.argv[2];
for (const folder of ["fonts", "icons", "flags", "club/kits", "club/logos", "cards", "career", "faces", "prizes", "scenery", "moods", "coach", "heroes", "medallions", "goods", "packs", "wordmark", "matchday", "squad", "walkout", "luckybox"]) {
  rmSync(join(out, folder), { recursive: true, force: true });
  mkdirSync(join(out, folder), { recursive: true });
}
const rows = file => readFileSync(join(here, file), "utf8").split("\n").filter(line => line && !line.startsWith("#"));

for (const weight of ["Regular", "Medium", "Bold", "Black"])
  cpSync(join(packageFolder("vazirmatn"), `fonts/ttf/Vazirmatn-${weight}.ttf`), join(out, `fonts/Vazirmatn-${weight}.ttf`));

const set = JSON.parse(readFileSync(join(packageFolder("@iconify-json/game-icons"), "icons.json"), "utf8"));
// What the set has only in fancy forms.
const stroke = (width, d) => `<path fill="none" stroke="currentColor" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" d="${d}"/>`;
const ownIcons = { cross: stroke(84, "M112,112 L400,400 M400,112 L112,400"), chevron: stroke(76, "M318,82 L154,256 L318,430") };
const iconBody = name => {
  if (ownIcons[name]) return ownIcons[name];
  const icon = set.icons[name] ?? set.icons[set.aliases?.[name]?.parent];
  if (!icon) throw new Error(`The icon set has no "${name}".`);
  return icon.body;
};
for (const row of rows("icons/icons.txt")) {
  const [name, source, turn = 0] = row.split(" ");
  const body = `<g transform="rotate(${turn} 256 256)">${iconBody(source).replaceAll("currentColor", "#ffffff")}</g>`;
  writeFileSync(join(out, `icons/${name}.svg`), `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 512 512">${body}</svg>`);
}

for (const row of rows("flags/flags.txt")) {
  const code = row.split(" ")[0];
  cpSync(join(packageFolder("flag-icons"), `flags/4x3/${code}.svg`), join(out, `flags/${code}.svg`));
}

for (const id in kits) writeFileSync(join(out, `club/kits/${id}.svg`), kitSvg(id));
writeFileSync(join(out, "club/kits/stroke.svg"), kitStrokeSvg());
for (const id in logos) writeFileSync(join(out, `club/logos/${id}.svg`), logoSvg(id, iconBody));
writeFileSync(join(out, "club/logos/none.svg"), blankLogoSvg(iconBody));

for (const tier of [...Object.keys(tiers), "punished"]) {
  writeFileSync(join(out, `cards/${tier}.svg`), bannerSvg(tier));
  writeFileSync(join(out, `cards/${tier}-outline.svg`), outlineSvg(tier));
}
chests.forEach((_, i) => writeFileSync(join(out, `prizes/chest-${i + 1}.svg`), chestSvg(i + 1, iconBody)));
chests.forEach((_, i) => writeFileSync(join(out, `luckybox/chest-${i + 1}.svg`), chestSvg(i + 1, iconBody, false)));
for (const name of ["gold", "silver", "bronze"]) writeFileSync(join(out, `prizes/cup-${name}.svg`), cupSvg(name));
for (const paper in papers) {
  writeFileSync(join(out, `prizes/present-${paper}.svg`), presentSvg(paper));
  writeFileSync(join(out, `prizes/open-${paper}-back.svg`), openBackSvg(paper));
  writeFileSync(join(out, `prizes/open-${paper}-front.svg`), openFrontSvg(paper));
}
writeFileSync(join(out, "prizes/bow.svg"), bowSvg());
writeFileSync(join(out, "prizes/bow-off.svg"), bowSvg(false));
writeFileSync(join(out, "prizes/shaft.svg"), shaftSvg());
writeFileSync(join(out, "heroes/shirt.svg"), blankKitSvg());
for (const name in heroes) writeFileSync(join(out, `heroes/${name}.svg`), heroes[name]());
for (const metal of medallions)
  for (const form of ["hexagon", "disc"]) writeFileSync(join(out, `medallions/${form}-${metal}.svg`), medallionSvg(form, metal));
for (const key in currencies) writeFileSync(join(out, `prizes/${key}.svg`), currencySvg(key, iconBody));
for (const name in ranks) writeFileSync(join(out, `prizes/rank-${name}.svg`), rankSvg(name));
for (const name in squad) writeFileSync(join(out, `squad/${name}.svg`), squad[name]);
writeFileSync(join(out, "scenery/stadium.svg"), stadiumSvg());
writeFileSync(join(out, "scenery/floodlit.svg"), stadiumSvg(true));
for (const light of plinths) writeFileSync(join(out, `scenery/plinth-${light}.svg`), plinthSvg(light));
writeFileSync(join(out, "scenery/podium.svg"), podiumSvg());
writeFileSync(join(out, "scenery/fans.svg"), fansSvg());
writeFileSync(join(out, "scenery/edge.svg"), edgeSvg());
writeFileSync(join(out, "scenery/reveal.svg"), revealSvg());
writeFileSync(join(out, "scenery/shade.svg"), shadeSvg());
writeFileSync(join(out, "scenery/clubhouse.svg"), clubhouseSvg(iconBody));
for (const name of blueprints) writeFileSync(join(out, `scenery/blueprint-${name}.svg`), blueprintSvg(name));
for (const kind of goods) for (let size = 1; size <= 6; ++size) writeFileSync(join(out, `goods/${kind}-${size}.svg`), goodSvg(kind, size));
for (const shape of wrappers) writeFileSync(join(out, `packs/${shape}.svg`), packSvg(shape));
writeFileSync(join(out, "packs/suitcase-back.svg"), suitcaseBackSvg());
writeFileSync(join(out, "packs/suitcase-front.svg"), suitcaseFrontSvg());
writeFileSync(join(out, "packs/finger.svg"), fingerSvg(iconBody));
// A pack whose own picture is not there.
const violet = { trimDeep: "#b9860f", trim: "#ffe3a0", shine: "#c9adff", light: "#8a5cf0", middle: "#6a3fd0", deep: "#40248c", dark: "#1a0e3e", emblem: iconBody("soccer-ball").replaceAll(' fill="currentColor"', "").replaceAll('fill="currentColor" ', "") };
writeFileSync(join(out, "prizes/pack.svg"), Object.entries(violet).reduce((text, [name, value]) => text.replaceAll("@" + name, value), packSvg("stars")));
const black = join(out, "fonts/Vazirmatn-Black.ttf");
writeFileSync(join(out, "wordmark/name.svg"), wordmarkSvg(black));
writeFileSync(join(out, "wordmark/name-small.svg"), wordmarkSvg(black, false));
writeFileSync(join(out, "wordmark/icon.svg"), iconSvg(black));
writeFileSync(join(out, "wordmark/icon-back.svg"), iconBackSvg());
writeFileSync(join(out, "wordmark/icon-front.svg"), iconFrontSvg(black));
writeFileSync(join(out, "cards/shadow.svg"), shadowSvg());
writeFileSync(join(out, "cards/upgrade.svg"), upgradeSvg());
writeFileSync(join(out, "cards/edge.svg"), cardEdgeSvg());
writeFileSync(join(out, "cards/light.svg"), lightSvg());
writeFileSync(join(out, "cards/glow.svg"), glowSvg());
writeFileSync(join(out, "cards/player.svg"), playerSvg());
for (const position of positions) writeFileSync(join(out, `cards/position-${position}.svg`), positionSvg(position));

for (const name in walkout) writeFileSync(join(out, `walkout/${name}.svg`), walkout[name]);
for (const name in career) writeFileSync(join(out, `career/${name}.svg`), career[name]);
for (const name in matchday) writeFileSync(join(out, `matchday/${name}.svg`), matchday[name]);
for (const name in luckybox) writeFileSync(join(out, `luckybox/${name}.svg`), luckybox[name]);

for (const mood of moods) {
  writeFileSync(join(out, `moods/${mood}.svg`), moodSvg(mood));
  writeFileSync(join(out, `moods/${mood}-dim.svg`), moodSvg(mood, true));
}

writeFileSync(join(out, "coach/upper.svg"), coachSvg(false));
writeFileSync(join(out, "coach/whole.svg"), coachSvg(true));
writeFileSync(join(out, "coach/team.svg"), teamSvg());

const shirtColours = [["#C62F3B", "#FFFFFF", "#5E0F1A"], ["#1E5AD9", "#FFFFFF", "#0B2556"], ["#0F8F6B", "#FFE9A8", "#053B2E"]];
for (let seed = 1; seed <= 12; ++seed) writeFileSync(join(out, `faces/${seed}.svg`), faceSvg(seed, shirtColours[seed % 3]));
