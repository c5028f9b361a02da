// Draws what popups and pages are about, each a thing that can stand in the light:
//   heroes.whistle(), heroes.gear() …
import { Sheet, chance, ink, round } from "./drawing.mjs";

const gold = sheet => sheet.down([0, "#fff3c4"], [0.45, "#ffd25a"], [1, "#e08a17"]);
const green = sheet => sheet.down("#8ff0c4", "#27b57a", "#0e5a40");
const slate = sheet => sheet.across("#5d78ab", "#2f4977", "#16233c");
const lightning = "M372 20L120 330H262L196 580L480 236H322Z";

/** A wheel with so many teeth around the middle. */
function teeth(count, middle, inner, outer) {
  const points = [];
  for (let i = 0; i < count; ++i)
    for (const [part, radius] of [[-0.26, inner], [-0.16, outer], [0.16, outer], [0.26, inner]]) {
      const angle = (i + part) / count * 2 * Math.PI;
      points.push(`${round(middle + Math.cos(angle) * radius)} ${round(middle + Math.sin(angle) * radius)}`);
    }
  return `M${points.join("L")}Z`;
}

function cell(share, warm) {
  const sheet = new Sheet(400, 490, 0, -10);
  sheet.rect(150, 14, 100, 60, 18, "#b9c8dc", 22).rect(60, 56, 280, 400, 56, ink, 24).rect(150, 14, 100, 60, 18, "#b9c8dc").rect(60, 56, 280, 400, 56, slate(sheet));
  sheet.rect(88, 84, 224, 344, 36, "#0a1424");
  const height = 324 * share;
  sheet.rect(98, round(418 - height), 204, round(height), 28, warm ? sheet.down("#ffe08a", "#f08a1c") : sheet.down("#8ff0c4", "#138a5c"));
  sheet.rect(112, round(432 - height), 30, round(height - 30), 15, "#ffffff70");
  const bolt = "M222 150L138 272H194L172 366L266 236H206Z";
  return sheet.solid(bolt, "#ffffff", 20, 0, "#4a1f00").svg();
}

export const heroes = {
  whistle() {
    const sheet = new Sheet(800, 740, 0, 40);
    sheet.shade(450, 726, 290, 30);
    const cord = "M642 250C760 190 780 90 690 70C590 50 560 150 640 250";
    sheet.line(cord, ink, 52).line(cord, "#1f9a68", 30).line(cord, "#8ff0c4", 8, 0.8);
    sheet.solid("M70 236H640Q736 236 752 340C790 560 640 712 470 706C320 700 226 596 228 470L222 410H88Q64 410 64 386V258Q64 236 70 236Z", sheet.down([0, "#ffe9a6"], [0.35, "#ffd25a"], [0.7, "#f0a52c"], [1, "#a8690e"]), 26);
    sheet.path("M80 252H636Q700 252 724 300H80Z", "#fffbe6", 'fill-opacity="0.75"');
    sheet.add('<circle cx="490" cy="478" r="176" fill="none" stroke="#8a4f08" stroke-opacity="0.55" stroke-width="12"/>').disc(490, 478, 160, 160, gold(sheet));
    sheet.path("M346 420a152 152 0 0 1 288 0q-144 -70 -288 0Z", "#fffbe6", 'fill-opacity="0.7"').star(490, 482, 90, gold(sheet), 12);
    sheet.path("M250 300H396L350 396H250Z", "#1a0c00", `stroke="${ink}" stroke-width="12" stroke-linejoin="round"`).path("M262 308H330L300 380H262Z", "#7a3d05");
    return sheet.disc(650, 262, 44, 44, gold(sheet), 13).disc(650, 262, 17, 17, ink).svg();
  },
  gear() {
    const sheet = new Sheet(640, 660, -20, -20);
    const wheel = teeth(10, 300, 206, 274), face = sheet.down([0, "#ffffff"], [0.4, "#c9d6ea"], [0.55, "#8ea3c3"], [1, "#4d6388"]);
    sheet.solid(wheel, ink, 62, 22);
    for (const [y, tone] of [[14, "#33476a"], [0, face]]) sheet.path(wheel, tone, `stroke="${tone}" stroke-width="28" stroke-linejoin="round" transform="translate(0 ${y})"`);
    return sheet.disc(300, 300, 150, 150, ink).disc(300, 300, 136, 136, "#5d78ab").ball(300, 300, 116).svg();
  },
  bolt() {
    const sheet = new Sheet(480, 700, 60, -40);
    const thick = (tone, width, y) => sheet.path(lightning, tone, `stroke="${tone}" stroke-width="${width}" stroke-linejoin="round" transform="translate(0 ${y})"`);
    for (const y of [26, 13, 0]) thick(ink, 70, y);
    for (const y of [18, 12, 6]) thick("#a84a06", 38, y);
    thick("#fff8dc", 38, 0);
    thick(sheet.between([0, 20], [0, 580], [0, "#fff2b8"], [0.45, "#ffd257"], [1, "#f27a16"]), 22, 7);
    return sheet.gleam("M352 60L170 290H214L360 96z", 0.55).svg();
  },
  "cell-some": () => cell(0.42, true),
  "cell-full": () => cell(1, false),
  message() {
    const sheet = new Sheet(800, 740, 90, 50);
    sheet.group("rotate(-9 330 430)", s => {
      s.rect(170, 90, 330, 640, 58, ink, 34).rect(170, 90, 330, 640, 58, s.down("#3b568c", "#15233e")).rect(192, 120, 286, 580, 36, s.down("#2bb07a", "#0d5a3f")).rect(285, 134, 100, 20, 10, ink);
      s.add('<circle cx="335" cy="520" r="96" fill="none" stroke="#c9ffe6" stroke-opacity="0.35" stroke-width="7"/>').line("M195 520H475", "#c9ffe6", 7, 0.35).gleam("M192 120h120L192 360z", 0.12);
    });
    sheet.group("rotate(4 520 260)", s => {
      s.solid("M330 130h430a62 62 0 0 1 62 62v150a62 62 0 0 1 -62 62H470l-96 84 12 -84h-56a62 62 0 0 1 -62 -62v-150a62 62 0 0 1 62 -62z", s.down("#fff6cf", "#ffc445", "#f27a16"), 36);
      for (const x of [385, 493, 601, 709]) s.disc(x, 268, 34, 34, "#4a1f00");
    });
    return sheet.svg();
  },
  /** A ball in a helmet behind a barrier. Its lamps are at (170, 466) and (630, 466). */
  repair() {
    const sheet = new Sheet(760, 780, 20, -10);
    const helmet = sheet.down([0, "#ffe98a"], [0.45, "#ffc42e"], [1, "#e07a10"]);
    sheet.ball(400, 330, 190, 0.5).solid("M200 236C200 76 300 20 400 20S600 76 600 236Z", helmet, 30);
    sheet.path("M352 24Q400 10 448 24V236H352z", "#fff2b0").line("M352 26V234M448 26V234", "#b35c08", 9).gleam("M238 212C242 120 290 76 326 64L322 212z", 0.35);
    sheet.solid("M160 236H640C664 236 664 280 640 280H160C136 280 136 236 160 236Z", "#f59a1c", 30).gleam("M170 243H630q10 0 10 6t-10 6H170q-10 0 -10 -6t10 -6z", 0.5);
    const leg = sheet.down("#5d78ab", "#1f3154");
    for (const x of [150, 590]) sheet.solid(`M${x} 590h60v110h-60z`, leg, 26).solid(`M${x - 52} 696h164q16 0 16 20t-16 20h-164q-16 0 -16 -20t16 -20z`, leg, 26);
    for (const x of [170, 630]) sheet.disc(x, 466, 44, 44, ink).disc(x, 466, 34, 34, sheet.round(x - 8, 456, 40, "#ffb0a0", "#ff5a3c", "#b8261a"));
    sheet.solid("M60 488H740Q756 488 756 504V592Q756 608 740 608H60Q44 608 44 592V504Q44 488 60 488Z", sheet.down("#ffffff", "#d3deee"), 26);
    for (const x of [110, 250, 390, 530, 670]) sheet.path(`M${x} 488H${x + 66}L${Math.max(x + 6, 44)} 608H${Math.max(x - 60, 44)}Z`, "#f59a1c");
    return sheet.svg();
  },
  /** Wider than a screen: the cable leaves it on both sides. */
  unplugged() {
    const sheet = new Sheet(1680, 620, -440, 20);
    for (const cable of ["M590 283C700 256 740 330 850 330S1010 230 1300 250", "M206 378C100 404 70 330 -40 330S-240 420 -500 400"])
      sheet.line(cable, ink, 66).line(cable, "#5d78ab", 38).path(cable, "none", 'stroke="#b9cbe6" stroke-width="8" stroke-linecap="round" transform="translate(0 -8)"');
    sheet.group("rotate(-14 400 330)", s => {
      const pin = s.down("#ffffff", "#b9c8dc", "#6f86a8");
      for (const y of [270, 366]) s.rect(376, y, 90, 28, 8, ink, 26).rect(376, y, 90, 28, 8, pin);
      s.solid("M450 222H540C590 222 610 270 610 330S590 438 540 438H450z", green(s), 32).solid("M330 206H250C196 206 176 262 176 330S196 454 250 454H330z", s.down("#9cc0f5", "#3f78c4", "#1a3f7a"), 32);
      s.gleam("M448 222h34v216h-34z", 0.25).gleam("M298 206h34v248h-34z", 0.22);
    });
    return sheet.svg();
  },
  /** The sparks between its ends, over the same place. */
  "unplugged-sparks"() {
    const sheet = new Sheet(1680, 620, -440, 20);
    for (const spark of ["M392 60L352 128H392L366 190L440 108H398L424 60z", "M404 500L380 548H408L390 596L446 532H414L432 500z"])
      sheet.solid(spark, "#ffd257", 32).path(spark, "#ffd257", 'stroke="#ffd257" stroke-width="8" stroke-linejoin="round"');
    return sheet.svg();
  },
  up() {
    const sheet = new Sheet(220, 220);
    const arrow = "M110 50L162 106H132V164H88V106H58Z";
    return sheet.disc(110, 110, 106, 106, ink).disc(110, 110, 94, 94, "#ffffff").disc(110, 110, 82, 82, green(sheet)).path(arrow, "#ffffff", 'stroke="#ffffff" stroke-width="10" stroke-linejoin="round"').svg();
  },
  calendar() {
    const sheet = new Sheet(800, 760, 0, 40);
    const page = (x, y, done) => {
      if (!done) return sheet.rect(x, y, 110, 110, 24, "#93a7c6").rect(x + 5, y + 5, 100, 100, 20, "#bccbe0");
      sheet.rect(x, y, 110, 110, 24, sheet.down("#1f9a68", "#0e5a40")).line(`M${x + 28} ${y + 58}l24 26l42 -50`, "#ffffff", 18);
    };
    sheet.shade(400, 752, 320, 34).rect(92, 150, 616, 590, 54, "#8fa6c8", 20).rect(92, 150, 616, 566, 54, "#c4d2e6").rect(92, 150, 616, 540, 50, sheet.down("#ffffff", "#dfe9f6"));
    sheet.path("M92 330V204a54 54 0 0 1 54 -54H654a54 54 0 0 1 54 54V330Z", sheet.down("#4fe0a4", "#1f9a68", "#1f9a68")).line("M98 330H702", ink, 14).gleam("M135 168h530q13 0 13 13t-13 13h-530q-13 0 -13 -13t13 -13z", 0.35);
    for (const x of [230, 570]) sheet.disc(x, 244, 34, 30, "#083628").rect(x - 26, 92, 52, 168, 26, sheet.turned(["#8a4f08", "#d98a14", "#ffd25a", "#ffe9a6", "#fffbe6"]), 13);
    // The week begins where reading starts.
    [540, 410, 280, 150].forEach((x, i) => { page(x, 388, i < 3); page(x, 534, false); });
    return sheet.star(205, 592, 96, gold(sheet), 16).svg();
  },
  crown() {
    const sheet = new Sheet(800, 700, 0, 50);
    const metal = sheet.turned(["#8a4f08", "#d98a14", "#ffd25a", "#ffe9a6", "#fffbe6"]);
    const points = "M130 600L84 268L238 400L400 150L562 400L716 268L670 600Q400 690 130 600Z";
    sheet.shade(400, 700, 300, 36).path("M150 330Q400 250 650 330L640 470H160Z", sheet.down("#c77f12", "#6b3a05"), `stroke="${ink}" stroke-width="18"`).solid(points, metal, 26);
    sheet.path("M400 150L562 400L400 640L238 400Z", "#fffbe6", 'fill-opacity="0.22"').path("M716 268L670 600Q610 626 540 640L562 400Z", "#8a4f08", 'fill-opacity="0.35"');
    sheet.path("M124 560Q400 650 676 560L664 656Q400 744 136 656Z", gold(sheet), `stroke="${ink}" stroke-width="13" stroke-linejoin="round"`).path("M134 572Q400 662 666 572L664 590Q400 680 136 590Z", "#fffbe6", 'fill-opacity="0.8"');
    for (const [x, y, tone, shine] of [[400, 660, "#e5204f", "#ff9db4"], [260, 644, "#1f9a68", "#9ff5cf"], [540, 644, "#1f9a68", "#9ff5cf"]]) sheet.disc(x, y, 42, 30, tone, 10).disc(x - 10, y - 11, 18, 8, shine);
    sheet.star(400, 440, 66, gold(sheet), 11);
    for (const [x, y, r] of [[84, 250, 40], [716, 250, 40], [400, 126, 50]]) sheet.disc(x, y, r, r, gold(sheet), 13).disc(x - r * 0.3, y - r * 0.3, r * 0.28, r * 0.28, "#fffbe6");
    return sheet.svg();
  },
  /** What holds a sheet of paper on the coach's board. */
  clip() {
    const sheet = new Sheet(620, 306);
    sheet.solid("M30 292V214a46 46 0 0 1 46 -46H196C206 92 240 26 310 26S414 92 424 168H544a46 46 0 0 1 46 46V292z", sheet.down([0, "#f4f8fd"], [0.35, "#b9c8dc"], [0.55, "#7288a8"], [1, "#c4d1e2"]), 26);
    return sheet.rect(30, 250, 560, 42, 0, sheet.down("#5f7595", "#dfe8f3")).ball(310, 118, 58).svg();
  },
  /** A contract's paper, 1700 × 2560, with a faint rosette. */
  sheet() {
    const sheet = new Sheet(1700, 2560);
    sheet.rect(0, 0, 1700, 2560, 30, sheet.slanted("#fffaf0", "#f8eed8", "#e6d9bb"));
    const rosette = Array.from({ length: 20 }, (_, i) => {
      const angle = i * Math.PI / 10, x = 850 + Math.cos(angle) * 120, y = 2120 + Math.sin(angle) * 120;
      return `<ellipse cx="${x.toFixed(0)}" cy="${y.toFixed(0)}" rx="230" ry="80" transform="rotate(${i * 18} ${x.toFixed(0)} ${y.toFixed(0)})"/>`;
    });
    sheet.add(`<g fill="none" stroke="#c9a562" stroke-opacity="0.3" stroke-width="3.5">${rosette.join("")}</g>`);
    const frame = (inset, width, opacity) => sheet.add(`<rect x="${inset}" y="${inset}" width="${1700 - 2 * inset}" height="${2560 - 2 * inset}" rx="14" fill="none" stroke="${sheet.slanted("#d9a441", "#f3d48a", "#b98220")}" stroke-width="${width}" stroke-opacity="${opacity}"/>`);
    frame(44, 9, 1);
    frame(64, 4, 0.7);
    return sheet.svg();
  },
  /** Red wax with a ball pressed into it. */
  wax() {
    const sheet = new Sheet(400, 400);
    const next = chance(5);
    const edge = Array.from({ length: 18 }, (_, i) => { const a = i / 9 * Math.PI, r = 166 + next() * 24; return [200 + Math.cos(a) * r, 200 + Math.sin(a) * r]; });
    const blob = edge.map((p, i) => { const to = edge[(i + 1) % 18]; return `${i ? "" : `M${round((edge[17][0] + p[0]) / 2)} ${round((edge[17][1] + p[1]) / 2)}`}Q${round(p[0])} ${round(p[1])} ${round((p[0] + to[0]) / 2)} ${round((p[1] + to[1]) / 2)}`; }).join("");
    sheet.path(blob, "#000000", 'fill-opacity="0.25" transform="translate(6 14)"').path(blob, sheet.round(150, 130, 270, "#ff7b6e", "#d8232f", "#7d0f1c"));
    sheet.disc(200, 200, 128, 128, "#7d0f1c").disc(200, 205, 124, 124, sheet.round(190, 190, 150, "#d8232f", "#b31826"));
    sheet.group("translate(200 204)", s => s.star(0, 0, 88, "#8e1220").star(0, -6, 84, s.down("#ff8f80", "#d8232f")));
    return sheet.gleam("M84 120C110 74 160 50 210 54C160 66 120 92 96 136Z", 0.45).svg();
  },
  signature() {
    const sheet = new Sheet(620, 300);
    const ink = "#1c3f8f";
    sheet.line("M560,96C520,40 470,52 470,104C470,152 528,160 546,120C560,84 520,190 430,186C352,182 372,96 330,98C292,100 300,170 262,172C226,174 238,112 204,114C168,116 184,196 120,200C60,204 36,150 74,120C120,84 250,210 420,226C500,233 560,214 592,186", ink, 11);
    sheet.line("M300,44C250,90 200,214 150,276", ink, 8).line("M96,250C220,232 380,244 520,262", ink, 7);
    for (const [x, y] of [[404, 64], [434, 58], [258, 232]]) sheet.disc(x, y, 9, 9, ink);
    return sheet.svg();
  },
  armband() {
    const sheet = new Sheet(440, 300);
    sheet.disc(220, 72, 196, 42, sheet.across("#4a2603", "#6b3a07"));
    sheet.path("M24,72C24,128 416,128 416,72L404,222C400,276 40,276 36,222Z", sheet.across([0, "#9a5a08"], [0.22, "#f0a826"], [0.5, "#ffe08a"], [0.78, "#f0a826"], [1, "#8a4d06"]));
    sheet.line("M24,72C24,128 416,128 416,72", "#fff3c4", 6, 0.9).line("M27,104C40,156 400,156 413,104", "#2a1500", 9, 0.55).line("M34,196C50,246 390,246 406,196", "#2a1500", 9, 0.55);
    return sheet.line("M252,160A42,42 0 1 0 252,214", "#2a1500", 20).svg();
  },
  ball: () => new Sheet(200, 200).ball(100, 100, 88).svg(),
  goal() {
    const sheet = new Sheet(170, 170);
    sheet.path("M150 14L24 26L12 156H150", "#0a1220", 'fill-opacity="0.45"');
    sheet.line("M48 22V150M66 22V150M84 24V150M102 26V150M120 28V150M138 30V150M32 50H148M34 70H148M36 90H148M38 110H148M40 130H148M42 150H148", "#ffffff", 3, 0.5);
    return sheet.line("M12 156L24 26L150 14", "#c9d8ee", 7).line("M150 14V156", ink, 22).line("M150 14V156", "#ffffff", 13).svg();
  },
  /** An empty crest for a club that is still unknown. */
  crest() {
    const sheet = new Sheet(512, 512);
    sheet.path("M256 30C318 66 390 74 448 66C470 220 452 392 256 490C60 392 42 220 64 66C122 74 194 66 256 30Z", sheet.slanted("#8fa0bd", "#3a4a68", "#8292b0"), `stroke="${ink}" stroke-width="10"`);
    return sheet.path("M256 66C312 96 374 104 420 99C434 226 414 368 256 452C98 368 78 226 92 99C138 104 200 96 256 66Z", sheet.down("#34486f", "#182742"), `stroke="${ink}" stroke-width="6"`).svg();
  },
  /** A little pitch with eleven men, for the way to the line-up. */
  lineup() {
    const sheet = new Sheet(300, 236, 0, 0);
    sheet.path("M62 26H238L292 220H8Z", "#04140f", 'fill-opacity="0.5"').path("M62 18H238L292 212H8Z", sheet.down("#27a873", "#0e6a49"), 'stroke="#e9fff5" stroke-width="5" stroke-linejoin="round"');
    for (const d of ["M62 18L238 18L247 50L53 50Z", "M44 83L256 83L265 115L35 115Z", "M26 147L274 147L283 180L17 180Z"]) sheet.gleam(d, 0.08);
    sheet.line("M37 115H263", "#e9fff5", 3.5, 0.75).add('<ellipse cx="150" cy="115" rx="38" ry="22" fill="none" stroke="#e9fff5" stroke-width="3.5" stroke-opacity="0.75"/>');
    for (const [x, y] of [[150, 200], [59, 156], [119, 165], [181, 165], [241, 156], [93, 107], [150, 117], [207, 107], [91, 55], [150, 41], [209, 55]]) {
      const r = round(9.2 + y / 44);
      sheet.shade(x, y + r, r, r * 0.45).disc(x, y, r, r, y === 200 ? "#f4f7fb" : "#ffb238", 2.5, "#3a1d00");
    }
    return sheet.svg();
  },
};
