// Draws the coach who speaks to the player: to his waist, or whole.
import { faceToSvgString } from "facesjs";
import { forQt } from "./faces.mjs";

const ink = "#22140F", skin = "#DFB08B";
const jacket = ["#2BBE82", "#15805A", "#0C4D39"], trousers = ["#2A3C60", "#182540"];
const none = { id: "none" };
const face = {
  fatness: 0.4, hairBg: none, jersey: none, glasses: none, accessories: none, miscLine: none,
  body: { id: "none", color: skin, size: 1 },
  ear: { id: "ear1", size: 0.85 }, head: { id: "head4", shave: "rgba(20,12,8,0.12)" },
  eyeLine: { id: "line3" }, smileLine: { id: "line1", size: 0.8 },
  eye: { id: "eye4", angle: 2 }, eyebrow: { id: "eyebrow4", angle: 4 },
  mouth: { id: "smile3", flip: false }, nose: { id: "nose4", flip: false, size: 0.9 },
  hair: { id: "parted", color: "#57504A", flip: false }, facialHair: { id: "beard2" },
  teamColors: ["#000000", "#000000", "#000000"],
};
const head = () => forQt(faceToSvgString(face)).replace(/^.*?<svg[^>]*>/s, "").replace(/<\/svg>\s*$/, "");

const shape = (d, fill, width = 7) => `<path d="${d}" fill="${fill}" stroke="${ink}" stroke-width="${width}" stroke-linejoin="round" stroke-linecap="round"/>`;
const line = (d, colour, width) => `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linejoin="round" stroke-linecap="round"/>`;
const gradient = (id, colours) => `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${colours.map((colour, i) => `<stop offset="${i / (colours.length - 1)}" stop-color="${colour}"/>`).join("")}</linearGradient>`;

const board = `<g transform="rotate(-9 150 640)">
  <rect x="52" y="540" width="196" height="236" rx="16" fill="#8A5A12" stroke="${ink}" stroke-width="7"/>
  <rect x="70" y="566" width="160" height="194" rx="6" fill="#F4F7FB"/>
  <rect x="112" y="526" width="76" height="34" rx="10" fill="#CFD9E6" stroke="${ink}" stroke-width="6"/>
  ${line("M92 600 L122 630 M122 600 L92 630 M176 690 L206 720 M206 690 L176 720", "#E5484D", 9)}
  ${line("M130 640 C170 640 150 690 168 700", "#4AA8FF", 7)}
  <circle cx="192" cy="616" r="17" fill="none" stroke="#15805A" stroke-width="9"/><circle cx="108" cy="708" r="17" fill="none" stroke="#15805A" stroke-width="9"/>
</g>`;

/** He stands in the middle of a picture 640 wide, his plan of the match under his arm. */
const body = `
  ${shape("M262 380 L262 520 L320 580 L378 520 L378 380 Z", skin)}
  ${shape("M448 492 C520 506 556 548 560 620 L566 800 L470 800 L462 640 Z", "url(#jacket)")}
  ${line("M516 526 C536 552 540 592 542 640 L546 792", "#F4F7FB", 11)}
  ${shape("M240 470 C180 486 140 500 122 540 L150 800 L490 800 L518 540 C500 500 460 486 400 470 L320 560 Z", "url(#jacket)")}
  ${line("M320 560 L320 796", ink, 6)}
  ${shape("M240 462 C252 440 262 440 268 448 L320 552 L300 596 C262 560 244 516 240 462 Z", "#F4F7FB", 6)}
  ${shape("M400 462 C388 440 378 440 372 448 L320 552 L340 596 C378 560 396 516 400 462 Z", "#F4F7FB", 6)}
  ${line("M262 500 C276 600 310 640 346 664 M378 500 C374 600 366 640 346 664", "#FFB238", 8)}
  ${shape("M322 660 L384 660 L384 680 L362 680 C362 704 340 712 326 702 C314 692 314 670 322 660 Z", "#FFB238", 6)}
  ${board}
  ${shape("M186 490 C118 500 78 548 62 620 C46 690 60 752 96 766 L160 776 L172 716 L132 700 C140 660 160 630 186 600 Z", "url(#jacket)")}
  ${line("M112 540 C92 580 78 640 84 716", "#F4F7FB", 11)}
  ${shape("M156 714 C190 700 226 706 232 726 C240 752 222 784 190 784 L152 778 Z", skin, 6)}
  ${line("M192 726 L224 730 M190 750 L224 752", ink, 4)}`;
const legs = `
  ${shape("M480 790 L556 790 C560 830 548 862 520 862 C490 862 478 830 480 790 Z", skin, 6)}
  ${shape("M158 760 L150 1120 L300 1120 L320 860 L340 1120 L490 1120 L482 760 Z", "url(#trousers)")}
  ${line("M172 800 L170 1110 M468 800 L470 1110", "#F4F7FB", 10)}
  ${shape("M140 1160 C140 1124 160 1112 200 1112 L292 1112 L296 1160 Z", "#F4F7FB")}
  ${shape("M500 1160 C500 1124 480 1112 440 1112 L348 1112 L344 1160 Z", "#F4F7FB")}`;

export function coachSvg(isWhole) {
  const height = isWhole ? 1170 : 790;
  return `<svg xmlns="http://www.w3.org/2000/svg" width="640" height="${height}" viewBox="0 0 640 ${height}">
    <defs>${gradient("jacket", jacket)}${gradient("trousers", trousers)}</defs>
    ${isWhole ? legs : ""}${body}
    <g transform="translate(122 -38) scale(0.99)">${head()}</g>
  </svg>`;
}
