/*
 * Holds the table of node shapes and finds one by name. In an entry, `fit` gives the size of the
 * box for a text, and `draw` turns a box size into SVG path data that starts at the top left. The
 * two must agree: room that `fit` adds for a rim, a slope or an offset is what `draw` uses up, and
 * `textShift` moves the text into what is left. Paths stand in painting order, so later ones cover
 * earlier ones.
 */
import type { Size } from "../graph/Graph.ts"
import { formatNumber as n } from "../svg/formatNumber.ts"
import type { Shape } from "./Shape.ts"

const paddingX = 16
const paddingY = 10

/**
 * Extras come on top of the padding: a text of 100 by 20 with `fit(8)` gets 140 by 40. Negative
 * ones, as for `text`, eat into the padding.
 */
const fit =
  (extraWidth = 0, extraHeight = 0) =>
  (text: Size) => ({
    width: text.width + 2 * paddingX + extraWidth,
    height: text.height + 2 * paddingY + extraHeight
  })
const fixed =
  (width: number, height = width) =>
  () => ({ width, height })
/** The smallest box whose largest rhombus, or ellipse, holds the text. */
const around = (factor: number) => (text: Size) => ({
  width: (text.width + paddingX) * factor,
  height: (text.height + paddingY) * factor
})
const circleAround = (text: Size) => {
  // The diagonal is the smallest circle that holds the text, and 12 leaves 6 all round. A text of
  // 40 by 30 gives 50 + 12 = 62.
  const size = Math.hypot(text.width, text.height) + 12
  return { width: size, height: size }
}

/** A closed outline through these corners. */
const polygon = (...corners: readonly (readonly [x: number, y: number])[]): string =>
  `M${corners.map(([x, y]) => `${n(x)} ${n(y)}`).join("L")}Z`
const box = (w: number, h: number, radius = 0, x = 0, y = 0): string => {
  // A radius above half a side would make the straight parts run backwards. `stadium` relies on
  // this limit: it asks for h / 2 and gets round ends.
  const r = Math.min(radius, w / 2, h / 2)
  const [right, bottom] = [x + w, y + h]
  if (r === 0) return `M${n(x)} ${n(y)}H${n(right)}V${n(bottom)}H${n(x)}Z`
  const corner = (toX: number, toY: number) => `A${n(r)} ${n(r)} 0 0 1 ${n(toX)} ${n(toY)}`
  return (
    `M${n(x + r)} ${n(y)}H${n(right - r)}${corner(right, y + r)}V${n(bottom - r)}` +
    `${corner(right - r, bottom)}H${n(x + r)}${corner(x, bottom - r)}V${n(y + r)}${corner(x + r, y)}Z`
  )
}
const ellipse = (w: number, h: number, inset = 0): string => {
  // Two half arcs, because SVG draws nothing for an arc that ends where it starts. The inset comes
  // off each side, so the middle stays.
  const half = `A${n(w / 2 - inset)} ${n(h / 2 - inset)} 0 1 1`
  const [left, right] = [`${n(inset)} ${n(h / 2)}`, `${n(w - inset)} ${n(h / 2)}`]
  return `M${left}${half} ${right}${half} ${left}Z`
}
const line = (x1: number, y1: number, x2: number, y2: number): string =>
  `M${n(x1)} ${n(y1)}L${n(x2)} ${n(y2)}`
/** A curve down and up again, from one x to another. */
const wave = (from: number, to: number, y: number, depth: number): string => {
  // The curve swings only about 0.29 times as far as `depth` moves its control points. With the
  // 12.8 of `page` that is about 3.7 around h - 6, so it stays within the box.
  const [first, second] = [from + (to - from) / 4, from + (to - from) / 2]
  return `C${n(first)} ${n(y + depth)} ${n(second)} ${n(y - depth)} ${n(to)} ${n(y)}`
}
/** A box with a lower edge like that of a torn page. */
const page = (w: number, h: number, x = 0, y = 0): string =>
  `M${n(x)} ${n(y)}H${n(x + w)}V${n(y + h - 6)}${wave(x + w, x, y + h - 6, 12.8)}Z`
/**
 * The first path is the body, the second the front edge of the lid, which hangs down to 2 * depth.
 * It must come second, or the filled body would cover it.
 */
const drum = (w: number, h: number, depth: number): readonly string[] => {
  const arc = `A${n(w / 2)} ${n(depth)} 0 0`
  return [
    `M0 ${n(depth)}${arc} 1 ${n(w)} ${n(depth)}V${n(h - depth)}${arc} 1 0 ${n(h - depth)}Z`,
    `M0 ${n(depth)}${arc} 0 ${n(w)} ${n(depth)}`
  ]
}
/** From its ends over its straight parts to its tip. */
const brace = (end: number, x: number, tip: number, h: number): string =>
  `M${n(end)} 0Q${n(x)} 0 ${n(x)} 6V${n(h / 2 - 4)}Q${n(x)} ${n(h / 2)} ${n(tip)} ${n(h / 2)}` +
  `Q${n(x)} ${n(h / 2)} ${n(x)} ${n(h / 2 + 4)}V${n(h - 6)}Q${n(x)} ${n(h)} ${n(end)} ${n(h)}`
const drumDepth = (width: number): number => Math.min(12, 4 + width / 24)

const rectangle: Shape = { fit: fit(), draw: (w, h) => [box(w, h, 3)], isBox: true }
const slant = 14

const shapes: Readonly<Record<string, Shape>> = {
  rect: rectangle,
  rounded: { fit: fit(), draw: (w, h) => [box(w, h, 10)], isBox: true },
  stadium: { fit: fit(8), draw: (w, h) => [box(w, h, h / 2)] },
  "fr-rect": {
    fit: fit(16),
    draw: (w, h) => [box(w, h), line(8, 0, 8, h), line(w - 8, 0, w - 8, h)]
  },
  cyl: {
    // The depth must come from the padded width, since `draw` derives it from the width of the
    // whole box. A text 64 wide makes 96, a depth of 8 and 16 more height.
    fit: (text) => fit(0, 2 * drumDepth(text.width + 2 * paddingX))(text),
    draw: (w, h) => drum(w, h, drumDepth(w)),
    // The free part lies between the lid's front edge at 2 * depth and the ends of the lower arc
    // at h - depth. Its middle is half a depth below that of the box.
    textShift: ({ width }) => drumDepth(width) / 2
  },
  "lin-cyl": {
    fit: (text) => fit(0, 2 * drumDepth(text.width + 2 * paddingX) + 6)(text),
    draw: (w, h) => {
      const depth = drumDepth(w)
      const lower = `M0 ${n(depth + 6)}A${n(w / 2)} ${n(depth)} 0 0 0 ${n(w)} ${n(depth + 6)}`
      return [...drum(w, h, depth), lower]
    },
    textShift: ({ width }) => drumDepth(width) / 2 + 3
  },
  "h-cyl": {
    fit: fit(20),
    draw: (w, h) => [
      `M8 0H${n(w - 8)}A8 ${n(h / 2)} 0 0 1 ${n(w - 8)} ${n(h)}H8A8 ${n(h / 2)} 0 0 1 8 0Z`,
      `M${n(w - 8)} 0A8 ${n(h / 2)} 0 0 0 ${n(w - 8)} ${n(h)}`
    ]
  },
  circle: { fit: circleAround, draw: (w, h) => [ellipse(w, h)] },
  "dbl-circ": {
    fit: (text) => {
      // With 10 more than the plain circle, the inner ring, inset by 5, keeps the size that holds
      // the text.
      const { width } = circleAround(text)
      return { width: width + 10, height: width + 10 }
    },
    draw: (w, h) => [ellipse(w, h), ellipse(w, h, 5)]
  },
  ellipse: { fit: around(1.3), draw: (w, h) => [ellipse(w, h)] },
  odd: {
    fit: fit(slant),
    draw: (w, h) => [polygon([0, 0], [w, 0], [w, h], [0, h], [slant, h / 2])]
  },
  diam: {
    fit: (text) => {
      // Longer than high: the corners of a wide rhombus waste less room.
      const width = text.width + text.height * 1.7 + 24
      // A text of 119 by 20 gives a width of 119 + 34 + 24 = 177 and a height of 20 + 50 + 20 =
      // 90. It fits, since 119 / 177 + 20 / 90 is below 1.
      return { width, height: text.height + text.width / 1.7 / 1.4 + 20 }
    },
    draw: (w, h) => [polygon([w / 2, 0], [w, h / 2], [w / 2, h], [0, h / 2])]
  },
  hex: {
    fit: fit(slant),
    draw: (w, h) => {
      const cut = Math.min(slant, h / 2)
      return [polygon([cut, 0], [w - cut, 0], [w, h / 2], [w - cut, h], [cut, h], [0, h / 2])]
    }
  },
  "lean-r": {
    fit: fit(2 * slant),
    draw: (w, h) => [polygon([slant, 0], [w, 0], [w - slant, h], [0, h])]
  },
  "lean-l": {
    fit: fit(2 * slant),
    draw: (w, h) => [polygon([0, 0], [w - slant, 0], [w, h], [slant, h])]
  },
  "trap-b": {
    fit: fit(2 * slant),
    draw: (w, h) => [polygon([slant, 0], [w - slant, 0], [w, h], [0, h])]
  },
  "trap-t": {
    fit: fit(2 * slant),
    draw: (w, h) => [polygon([0, 0], [w, 0], [w - slant, h], [slant, h])]
  },
  text: { fit: fit(-16, -8), draw: () => [] },
  "notch-rect": { fit: fit(), draw: (w, h) => [polygon([12, 0], [w, 0], [w, h], [0, h], [0, 12])] },
  "lin-rect": { fit: fit(8), draw: (w, h) => [box(w, h), line(8, 0, 8, h)] },
  "sm-circ": { fit: fixed(16), draw: (w, h) => [ellipse(w, h)], hidesText: true },
  "fr-circ": { fit: fixed(20), draw: (w, h) => [ellipse(w, h), ellipse(w, h, 4)], hidesText: true },
  "f-circ": { fit: fixed(14), draw: (w, h) => [ellipse(w, h)], hidesText: true },
  fork: { fit: fixed(72, 8), draw: (w, h) => [box(w, h)], hidesText: true },
  hourglass: {
    fit: fixed(32),
    // The third corner is the lower left one, so two edges cross in the middle and leave two
    // triangles.
    draw: (w, h) => [polygon([0, 0], [w, 0], [0, h], [w, h])],
    hidesText: true
  },
  brace: { fit: fit(), draw: (_, h) => [brace(10, 4, 0, h)] },
  "brace-r": { fit: fit(), draw: (w, h) => [brace(w - 10, w - 4, w, h)] },
  bolt: {
    fit: fixed(32, 48),
    draw: (w, h) => [
      polygon(
        [w * 0.55, 0],
        [0, h * 0.58],
        [w * 0.45, h * 0.52],
        [w * 0.4, h],
        [w, h * 0.4],
        [w * 0.55, h * 0.46]
      )
    ],
    hidesText: true
  },
  doc: { fit: fit(0, 8), draw: (w, h) => [page(w, h)], textShift: () => -4 },
  "lin-doc": {
    fit: fit(8, 8),
    draw: (w, h) => [page(w, h), line(8, 0, 8, h - 5)],
    textShift: () => -4
  },
  docs: {
    fit: fit(10, 18),
    // From back to front, each page 5 further left and down. The 18 of extra height is 10 for
    // these steps and 8 for the wave.
    draw: (w, h) => [
      page(w - 10, h - 10, 10),
      page(w - 10, h - 10, 5, 5),
      page(w - 10, h - 10, 0, 10)
    ],
    textShift: () => 1
  },
  "tag-doc": {
    fit: fit(0, 8),
    draw: (w, h) => [
      page(w, h),
      `M${n(w)} ${n(h - 22)}Q${n(w - 12)} ${n(h - 20)} ${n(w - 16)} ${n(h - 6)}`
    ],
    textShift: () => -4
  },
  delay: {
    fit: fit(12),
    draw: (w, h) => {
      const x = n(w - h / 2)
      return [`M0 0H${x}A${n(h / 2)} ${n(h / 2)} 0 0 1 ${x} ${n(h)}H0Z`]
    }
  },
  "curv-trap": {
    fit: fit(28),
    draw: (w, h) => [
      `M14 0H${n(w - 14)}Q${n(w)} ${n(h / 2)} ${n(w - 14)} ${n(h)}H14L0 ${n(h / 2)}Z`
    ]
  },
  "div-rect": {
    fit: fit(0, 10),
    draw: (w, h) => [box(w, h), line(0, 10, w, 10)],
    textShift: () => 5
  },
  tri: {
    // Without the slack of 24 and 20, this triangle is twice as wide as high and has just the
    // text's width at the text's height above its base. A text of 60 by 20 gets 124 by 70.
    fit: (text) => ({
      width: text.width + 2 * text.height + 24,
      height: text.width / 2 + text.height + 20
    }),
    draw: (w, h) => [polygon([w / 2, 0], [w, h], [0, h])],
    textShift: ({ height }) => height / 5
  },
  "flip-tri": {
    fit: (text) => ({
      width: text.width + 2 * text.height + 24,
      height: text.width / 2 + text.height + 20
    }),
    draw: (w, h) => [polygon([0, 0], [w, 0], [w / 2, h])],
    textShift: ({ height }) => -height / 5
  },
  "win-pane": {
    fit: fit(10, 10),
    draw: (w, h) => [box(w, h), line(8, 0, 8, h), line(0, 8, w, 8)],
    textShift: () => 4
  },
  "notch-pent": {
    fit: fit(0, 6),
    draw: (w, h) => [polygon([12, 0], [w - 12, 0], [w, 12], [w, h], [0, h], [0, 12])]
  },
  "sl-rect": {
    fit: fit(0, 12),
    draw: (w, h) => [polygon([0, 12], [w, 0], [w, h], [0, h])],
    textShift: () => 4
  },
  "st-rect": {
    fit: fit(10, 10),
    draw: (w, h) => [
      box(w - 10, h - 10, 0, 10),
      box(w - 10, h - 10, 0, 5, 5),
      box(w - 10, h - 10, 0, 0, 10)
    ],
    textShift: () => 5
  },
  flag: {
    fit: fit(0, 16),
    // The lower edge runs from right to left, so its depth is negative: both edges then sink on
    // the left and rise on the right.
    draw: (w, h) => [`M0 8${wave(0, w, 8, 14)}V${n(h - 8)}${wave(w, 0, h - 8, -14)}Z`]
  },
  "bow-rect": {
    fit: fit(20),
    // Both sides bow left by 6, as a quadratic curve gets halfway to its control point. The left
    // one reaches x = 4, so the -2 stays out of sight.
    draw: (w, h) => [
      `M10 0H${n(w)}Q${n(w - 12)} ${n(h / 2)} ${n(w)} ${n(h)}H10Q-2 ${n(h / 2)} 10 0Z`
    ]
  },
  "cross-circ": {
    fit: fixed(32),
    draw: (w, h) => {
      // 0.146 is about 0.5 - 0.5 * cos 45°, so the lines end on the circle. Both axes use w, which
      // needs the square box of `fit`.
      const [a, b] = [w * 0.146, w * 0.854]
      return [ellipse(w, h), line(a, a, b, b), line(a, b, b, a)]
    },
    hidesText: true
  },
  "tag-rect": { fit: fit(), draw: (w, h) => [box(w, h), line(w - 12, h, w, h - 12)] },
  cloud: {
    fit: (text) => ({ width: text.width * 1.3 + 40, height: text.height * 1.5 + 34 }),
    draw: (w, h) => {
      const x = (part: number) => n(part * w)
      const y = (part: number) => n(part * h)
      return [
        `M${x(0.2)} ${y(0.9)}C${x(-0.04)} ${y(0.95)} ${x(-0.06)} ${y(0.45)} ${x(0.14)} ${y(0.42)}` +
          `C${x(0.14)} ${y(0.08)} ${x(0.42)} ${y(-0.04)} ${x(0.52)} ${y(0.16)}` +
          `C${x(0.68)} ${y(-0.04)} ${x(0.92)} ${y(0.12)} ${x(0.87)} ${y(0.4)}` +
          `C${x(1.06)} ${y(0.46)} ${x(1.04)} ${y(0.96)} ${x(0.8)} ${y(0.9)}Z`
      ]
    }
  },
  /** A head over a body that holds the text. */
  person: {
    fit: fit(0, 28),
    draw: (w, h) => {
      // The head is 36 high but the body starts at 28. Being drawn later, the body covers the
      // head's lowest 8.
      const [left, right] = [n(w / 2 - 18), n(w / 2 + 18)]
      const head = `M${left} 18A18 18 0 0 1 ${right} 18A18 18 0 0 1 ${left} 18Z`
      return [head, box(w, h - 28, 10, 0, 28)]
    },
    textShift: () => 14
  },
  bang: {
    fit: (text) => ({ width: text.width * 1.3 + 36, height: text.height * 1.5 + 30 }),
    draw: (w, h) => {
      // Twelve spikes, clockwise from the top: even points touch the ellipse that fills the box,
      // odd ones stay inside it. Index 6 is the right tip, at w and h / 2.
      const points = Array.from({ length: 24 }, (_, index): readonly [number, number] => {
        const angle = (index / 24) * 2 * Math.PI
        const reach = index % 2 === 0 ? 0.5 : 0.42
        return [w * (0.5 + reach * Math.sin(angle)), h * (0.5 - reach * Math.cos(angle))]
      })
      return [polygon(...points)]
    }
  }
}

/** Other names of the shapes, as sources write them. */
const otherNames: Readonly<Record<string, string>> = {
  rect: "proc process rectangle square",
  rounded: "event round",
  stadium: "terminal pill",
  "fr-rect": "framed-rectangle subproc subprocess subroutine",
  cyl: "cylinder database db datastore",
  circle: "circ",
  "dbl-circ": "double-circle doublecircle",
  diam: "decision diamond question rhombus",
  hex: "hexagon prepare",
  "lean-r": "lean-right in-out",
  "lean-l": "lean-left out-in",
  "trap-b": "priority trapezoid trapezoid-bottom",
  "trap-t": "manual inv-trapezoid trapezoid-top",
  "notch-rect": "card notched-rectangle",
  "lin-rect": "lin-proc lined-process lined-rectangle shaded-process",
  "sm-circ": "small-circle start",
  "fr-circ": "framed-circle stop",
  "f-circ": "filled-circle junction",
  fork: "join",
  hourglass: "collate",
  brace: "comment brace-l",
  bolt: "com-link lightning-bolt",
  doc: "document",
  delay: "half-rounded-rectangle",
  "h-cyl": "das horizontal-cylinder",
  "lin-cyl": "disk lined-cylinder",
  "curv-trap": "display curved-trapezoid",
  "div-rect": "div-proc divided-process divided-rectangle",
  tri: "extract triangle",
  "win-pane": "internal-storage window-pane",
  "lin-doc": "lined-document",
  "notch-pent": "loop-limit notched-pentagon",
  "flip-tri": "manual-file flipped-triangle",
  "sl-rect": "manual-input sloped-rectangle",
  docs: "documents st-doc stacked-document",
  "st-rect": "procs processes stacked-rectangle",
  flag: "paper-tape",
  "bow-rect": "stored-data bow-tie-rectangle",
  "cross-circ": "summary crossed-circle",
  "tag-doc": "tagged-document",
  "tag-rect": "tag-proc tagged-process tagged-rectangle"
}

/**
 * Turns the table round, so that `db` leads to `cyl`. Exactly one blank must part the names, and a
 * name listed twice would go to the later shape.
 */
const shapeNames = new Map(
  Object.entries(otherNames).flatMap(([shape, names]) =>
    names.split(" ").map((name) => [name, shape] as const)
  )
)

/** The shape of a name. An unknown one is a rectangle. */
export function findShape(name: string): Shape {
  // A name that is not in the map may be that of a shape itself. Asking for own keys keeps a word
  // such as `constructor` from finding what objects inherit.
  const known = shapeNames.get(name) ?? name
  return Object.hasOwn(shapes, known) ? shapes[known]! : rectangle
}
