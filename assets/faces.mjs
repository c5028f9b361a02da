// Draws footballers. The same seed gives the same man, whatever he wears:
//   faceSvg(17, ["#c01020", "#ffffff", "#102040"])
//   layersSvg(17, "persian", "veteran")   his neck and his head, a line each, for a shirt to be drawn in between
import { faceToSvgString } from "facesjs";
import { shaded } from "./drawing.mjs";

/** Skin, hair and beards by where people come from. What stands twice is twice as common. */
export const peoples = {
  persian: {
    skin: ["#EBC4A2", "#DFB08B", "#D6A27C", "#C8906B"], hair: ["#1B1310", "#1B1310", "#2B1C15", "#3B271B"], beard: 0.6,
    cut: ["short", "short2", "short3", "crop", "crop-fade", "parted", "parted", "middle-part", "messy-short", "messy", "hair", "juice", "shaggy1", "short-fade", "spike2", "spike4", "curly", "tall-fade"],
  },
  southern: {
    skin: ["#F0CBAA", "#E6B995", "#DCAA84"], hair: ["#22170F", "#33221A", "#4A3120", "#5E3F27"], beard: 0.5,
    cut: ["short", "short2", "short3", "crop-fade2", "parted", "middle-part", "messy-short", "messy", "hair", "juice", "shaggy1", "short-fade", "spike2", "spike3", "curly", "faux-hawk", "tall-fade"],
  },
  northern: {
    skin: ["#F8DCC8", "#F3D0B8", "#EEC6AB"], hair: ["#3A281C", "#5A3D28", "#7A5535", "#A87C4B", "#C9A062", "#B5673B"], beard: 0.38,
    cut: ["short", "short2", "short3", "crop", "crop-fade", "parted", "middle-part", "messy-short", "messy", "hair", "juice", "short-fade", "spike2", "spike3", "fauxhawk-fade", "tall-fade"],
  },
  african: {
    skin: ["#8D5A41", "#7A4A35", "#6A3F2D", "#A06A4C"], hair: ["#15100E", "#1E1613"], beard: 0.45,
    cut: ["crop-fade", "crop-fade2", "short-fade", "crop", "curlyFade1", "curlyFade1", "curlyFade2", "curlyFade2", "curly", "curly3", "tall-fade", "high", "cornrows", "dreads", "blowoutFade"],
  },
  eastern: {
    skin: ["#F4D2AE", "#EDC59C", "#E3B88D"], hair: ["#14100E", "#1F1814", "#3B2A1E"], beard: 0.15,
    cut: ["short", "short3", "parted", "middle-part", "messy-short", "messy", "shaggy1", "hair", "spike2", "spike4", "crop-fade", "shortBangs"],
  },
};
export const ages = ["young", "grown", "veteran"];

const parts = {
  head: ["head1", "head10", "head11", "head13", "head14", "head15", "head2", "head4", "head5", "head6", "head7", "head9"],
  eye: ["eye11", "eye12", "eye13", "eye14", "eye18", "eye19", "eye4", "eye4", "eye6", "eye9"],
  eyebrow: ["eyebrow1", "eyebrow11", "eyebrow13", "eyebrow14", "eyebrow3", "eyebrow4", "eyebrow5", "eyebrow6", "eyebrow7", "eyebrow8", "eyebrow9"],
  nose: ["nose1", "nose12", "nose2", "nose3", "nose4", "nose4", "nose6", "nose7", "nose8", "nose9", "small"],
  mouth: ["smile", "smile3", "smile3", "smile-closed", "smile-closed", "mouth2", "mouth3", "mouth3", "mouth7", "mouth8", "straight"],
  ear: ["ear1", "ear2", "ear3"],
};
const beards = ["beard1", "beard2", "beard2", "beard4", "neckbeard", "neckbeard2", "chin-strapStache", "fullgoatee", "fullgoatee2", "fullgoatee3", "goatee1-stache", "goatee18", "mustache1", "loganGoatee2Stache", "goatee4-stache"];
const grey = ["#6E6A66", "#8D8984", "#57504A"];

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

function describe(seed, people, age) {
  const chance = seeded(seed);
  const pick = list => list[Math.floor(chance() * list.length)];
  const between = (least, most) => least + (most - least) * chance();
  const { skin, hair, beard, cut } = peoples[people];
  const isYoung = age === "young", isVeteran = age === "veteran";
  const face = {
    fatness: between(0.08, 0.62),
    hairBg: { id: "none" },
    body: { id: "body", color: pick(skin), size: 1 },
    ear: { id: pick(parts.ear), size: between(0.7, 1) },
    head: { id: pick(parts.head), shave: `rgba(20,12,8,${isYoung ? 0 : between(0, 0.2).toFixed(2)})` },
    eyeLine: { id: isVeteran ? pick(["line2", "line3", "line4"]) : "none" },
    smileLine: { id: isVeteran ? pick(["line1", "line2"]) : "none", size: between(0.5, 0.9) },
    miscLine: { id: isVeteran ? pick(["forehead2", "forehead3", "none"]) : isYoung && people === "northern" && chance() < 0.3 ? "freckles1" : "none" },
    eye: { id: pick(parts.eye), angle: between(-3, 5) },
    eyebrow: { id: pick(parts.eyebrow), angle: between(-4, 5) },
    mouth: { id: pick(parts.mouth), flip: chance() < 0.5 },
    nose: { id: pick(parts.nose), flip: chance() < 0.5, size: between(0.7, 1.05) },
    glasses: { id: "none" },
    accessories: { id: "none" },
    teamColors: ["#000000", "#000000", "#000000"],
  };
  const isBald = chance() < (isVeteran ? 0.24 : isYoung ? 0 : 0.05);
  const isGrey = isVeteran && chance() < 0.3;
  face.hair = { id: isBald ? pick(["bald", "short-bald"]) : pick(cut), color: isGrey ? pick(grey) : pick(hair), flip: chance() < 0.5 };
  const hasBeard = chance() < (isYoung ? 0.04 : isBald ? 0.8 : beard);
  face.facialHair = { id: hasBeard ? pick(beards) : "none" };
  return face;
}

/** Qt paints rgba(…) as opaque black, so its opacity moves into an attribute of its own. Softer lines than black. */
export const forQt = svg => svg
  .replace(/([a-z-]+)="rgba\(([^)]*),([^,)]*)\)"/g, (_, name, rgb, alpha) => `${name}="rgb(${rgb})" ${name.replace("-color", "")}-opacity="${alpha}"`)
  .replace(/([a-z-]+):\s*rgba\(([^)]*),([^,)]*)\)/g, (_, name, rgb, alpha) => `${name}:rgb(${rgb});${name.replace("-color", "")}-opacity:${alpha}`)
  .replace(/"#000(000)?"/g, '"#22140F"');

export function faceSvg(seed, teamColors, people = Object.keys(peoples)[seed % 5], age = ages[seed % 3]) {
  return forQt(faceToSvgString({ ...describe(seed, people, age), teamColors, jersey: { id: "hockey2" } }));
}

export function layersSvg(seed, people, age) {
  const face = describe(seed, people, age);
  const bare = Object.fromEntries(Object.entries(face).map(([part, look]) => [part, look.id ? { ...look, id: "none" } : look]));
  return [{ ...bare, body: face.body }, { ...face, body: bare.body }].map(layer => forQt(faceToSvgString(layer)).replaceAll("\n", " "));
}

/** Four men of one team, 2040 × 970, with room for somebody in their middle. */
export function teamSvg() {
  const shirt = ["#12906a", "#e8eef7", "#0b4d3c"];
  // Who stands behind is darker.
  const men = [[28, -170, 40, 1.5, 0.42], [6, 1570, 20, 1.5, 0.42], [30, 160, -70, 1.76, 0], [39, 1140, -62, 1.76, 0]].map(([seed, x, y, size, dark]) => {
    const inside = faceSvg(seed, shirt).replace(/^[\s\S]*?<svg[^>]*>/, "").replace(/<\/svg>\s*$/, "");
    const shadowed = dark ? inside.replace(/"(#fff|white)"/g, '"#ffffff"').replace(/#[0-9a-fA-F]{6}\b/g, tone => shaded(tone, -dark)) : inside;
    return `<g transform="translate(${x} ${y}) scale(${size})">${shadowed}</g>`;
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 2040 970" width="2040" height="970">${men.join("")}</svg>`;
}
