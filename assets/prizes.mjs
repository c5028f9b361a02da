// Draws the badges of ranks, and the currencies as small signs beside a number.
//   rankSvg("gold"), currencySvg("coin", iconBody)
// `iconBody` gives an icon of the set as SVG in "currentColor".
import { ink } from "./drawing.mjs";

/** Bright, middle and deep tone. */
const metals = {
  bronze: ["#FFD9B8", "#D08A57", "#7A4226"],
  silver: ["#FFFFFF", "#BECBDD", "#66788F"],
  gold: ["#FFF3B8", "#F6C453", "#A8690E"],
  slate: ["#5E7398", "#33466A", "#1C2942"],
  amber: ["#FFD795", "#FFB238", "#E07F1E"],
  green: ["#8FEBC1", "#27B57A", "#168A5A"],
  blue: ["#B5DBFF", "#4AA8FF", "#2A7BD0"],
  yellow: ["#FFF0A8", "#F6C453", "#D9952A"],
  lime: ["#D3F29A", "#93CC45", "#639B24"],
  red: ["#FF9EA1", "#E5484D", "#B82E36"],
};
export const ranks = { gold: "gold", silver: "silver", bronze: "bronze", default: "slate" };

/** An icon, its metal, and what is seen through its gaps. */
export const currencies = {
  coin: ["two-coins", "amber"],
  money: ["banknote", "green", `<rect x="40" y="150" width="432" height="212" fill="${ink}"/>`],
  token: ["token", "blue"],
  energy: ["power-lightning", "yellow"],
  stamina: ["sprint", "lime"],
  health: ["medical-pack", "red", '<rect x="100" y="100" width="312" height="312" fill="#ffffff"/>'],
};

const metal = name => {
  const [bright, middle, deep] = metals[name];
  return `<linearGradient id="metal" gradientUnits="userSpaceOnUse" x1="120" y1="20" x2="392" y2="492">
<stop offset="0" stop-color="${bright}"/><stop offset="0.42" stop-color="${middle}"/><stop offset="0.55" stop-color="${bright}"/><stop offset="0.72" stop-color="${middle}"/><stop offset="1" stop-color="${deep}"/></linearGradient>`;
};
const svg = body => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 512 512">${body}</svg>`;

/** With a dark edge like all drawings, so that it stands out on any ground. */
export function currencySvg(key, iconBody) {
  const [icon, colour, behind = ""] = currencies[key];
  const body = `<g stroke="${ink}" stroke-width="46" stroke-linejoin="round">${iconBody(icon).replaceAll("currentColor", ink)}</g>`;
  const face = iconBody(icon).replaceAll("currentColor", "url(#metal)");
  return svg(`<defs>${metal(colour)}</defs><g transform="translate(22 22) scale(0.914)">${behind}${body}${face}</g>`);
}

const shield = "M256,24 L452,92 L452,284 Q452,420 256,492 Q60,420 60,284 L60,92 Z";
export function rankSvg(name) {
  const [bright, , deep] = metals[ranks[name]];
  return svg(`<defs>${metal(ranks[name])}</defs><path d="${shield}" fill="${deep}"/>
<path d="${shield}" fill="url(#metal)" transform="translate(20.5,20.5) scale(0.92)"/>
<path d="${shield}" fill="none" stroke="${bright}" stroke-opacity="0.7" stroke-width="8" transform="translate(41,41) scale(0.84)"/>`);
}
