import type { Size } from "../layered/Graph.ts"
import { formatNumber as n } from "../svg/formatNumber.ts"
import type { Shape } from "./Shape.ts"

const paddingX = 16
const paddingY = 10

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
  const size = Math.hypot(text.width, text.height) + 12
  return { width: size, height: size }
}

/** A closed outline through these corners. */
const polygon = (...corners: readonly (readonly [x: number, y: number])[]): string =>
  `M${corners.map(([x, y]) => `${n(x)} ${n(y)}`).join("L")}Z`
const box = (w: number, h: number, radius = 0, x = 0, y = 0): string => {
  const r = Math.min(radius, w / 2, h / 2)
  if (r === 0) return `M${n(x)} ${n(y)}h${n(w)}v${n(h)}h${n(-w)}Z`
  const corner = (dx: number, dy: number) => `a${n(r)} ${n(r)} 0 0 1 ${n(dx)} ${n(dy)}`
  const [across, down] = [n(w - 2 * r), n(h - 2 * r)]
  return (
    `M${n(x + r)} ${n(y)}h${across}${corner(r, r)}v${down}${corner(-r, r)}h-${across}` +
    `${corner(-r, -r)}v-${down}${corner(r, -r)}Z`
  )
}
const ellipse = (w: number, h: number, inset = 0): string => {
  const [rx, ry] = [n(w / 2 - inset), n(h / 2 - inset)]
  const width = n(w - 2 * inset)
  return `M${n(inset)} ${n(h / 2)}a${rx} ${ry} 0 1 1 ${width} 0a${rx} ${ry} 0 1 1 -${width} 0Z`
}
const line = (x1: number, y1: number, x2: number, y2: number): string =>
  `M${n(x1)} ${n(y1)}L${n(x2)} ${n(y2)}`
/** A lower edge like that of a torn page. */
const pageBottom = (w: number, wave: number): string =>
  `c${n(-w / 4)} ${n(wave * 1.6)} ${n(-w / 2)} ${n(-wave * 1.6)} ${n(-w)} 0`
const wave = (x: number): string => `c${n(x / 4)} 14 ${n(x / 2)}-14 ${n(x)} 0`
const page = (w: number, h: number, x = 0, y = 0): string =>
  `M${n(x)} ${n(y)}h${n(w)}v${n(h - 6)}${pageBottom(w, 8)}Z`
const drum = (w: number, h: number, depth: number): readonly string[] => {
  const arc = `a${n(w / 2)} ${n(depth)} 0 0`
  return [
    `M0 ${n(depth)}${arc} 1 ${n(w)} 0v${n(h - 2 * depth)}${arc} 1 ${n(-w)} 0Z`,
    `M0 ${n(depth)}${arc} 0 ${n(w)} 0`
  ]
}
const drumDepth = (width: number): number => Math.min(12, 4 + width / 24)

const rectangle: Shape = { fit: fit(), draw: (w, h) => [box(w, h, 3)] }
const slant = 14

const shapes: Readonly<Record<string, Shape>> = {
  rect: rectangle,
  rounded: { fit: fit(), draw: (w, h) => [box(w, h, 10)] },
  stadium: { fit: fit(8), draw: (w, h) => [box(w, h, h / 2)] },
  "fr-rect": {
    fit: fit(16),
    draw: (w, h) => [box(w, h), line(8, 0, 8, h), line(w - 8, 0, w - 8, h)]
  },
  cyl: {
    fit: (text) => fit(0, 2 * drumDepth(text.width + 2 * paddingX))(text),
    draw: (w, h) => drum(w, h, drumDepth(w)),
    textShift: ({ width }) => drumDepth(width) / 2
  },
  "lin-cyl": {
    fit: (text) => fit(0, 2 * drumDepth(text.width + 2 * paddingX) + 6)(text),
    draw: (w, h) => {
      const depth = drumDepth(w)
      const lower = `M0 ${n(depth + 6)}a${n(w / 2)} ${n(depth)} 0 0 0 ${n(w)} 0`
      return [...drum(w, h, depth), lower]
    },
    textShift: ({ width }) => drumDepth(width) / 2 + 3
  },
  "h-cyl": {
    fit: fit(20),
    draw: (w, h) => [
      `M8 0h${n(w - 16)}a8 ${n(h / 2)} 0 0 1 0 ${n(h)}h${n(16 - w)}a8 ${n(h / 2)} 0 0 1 0 ${n(-h)}Z`,
      `M${n(w - 8)} 0a8 ${n(h / 2)} 0 0 0 0 ${n(h)}`
    ]
  },
  circle: { fit: circleAround, draw: (w, h) => [ellipse(w, h)] },
  "dbl-circ": {
    fit: (text) => {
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
    draw: (w, h) => [polygon([0, 0], [w, 0], [0, h], [w, h])],
    hidesText: true
  },
  brace: {
    fit: fit(),
    draw: (_, h) => [`M10 0q-6 0-6 6V${n(h / 2 - 4)}q0 4-4 4q4 0 4 4V${n(h - 6)}q0 6 6 6`]
  },
  "brace-r": {
    fit: fit(),
    draw: (w, h) => [`M${n(w - 10)} 0q6 0 6 6V${n(h / 2 - 4)}q0 4 4 4q-4 0-4 4V${n(h - 6)}q0 6-6 6`]
  },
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
    draw: (w, h) => [
      page(w - 10, h - 10, 10),
      page(w - 10, h - 10, 5, 5),
      page(w - 10, h - 10, 0, 10)
    ],
    textShift: () => 1
  },
  "tag-doc": {
    fit: fit(0, 8),
    draw: (w, h) => [page(w, h), `M${n(w)} ${n(h - 22)}q-12 2-16 16`],
    textShift: () => -4
  },
  delay: {
    fit: fit(12),
    draw: (w, h) => [`M0 0h${n(w - h / 2)}a${n(h / 2)} ${n(h / 2)} 0 0 1 0 ${n(h)}H0Z`]
  },
  "curv-trap": {
    fit: fit(28),
    draw: (w, h) => [`M14 0H${n(w - 14)}q14 ${n(h / 2)} 0 ${n(h)}H14L0 ${n(h / 2)}Z`]
  },
  "div-rect": {
    fit: fit(0, 10),
    draw: (w, h) => [box(w, h), line(0, 10, w, 10)],
    textShift: () => 5
  },
  tri: {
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
    draw: (w, h) => {
      return [`M0 8${wave(w)}V${n(h - 8)}${wave(-w)}Z`]
    }
  },
  "bow-rect": {
    fit: fit(20),
    draw: (w, h) => [`M10 0H${n(w)}q-12 ${n(h / 2)} 0 ${n(h)}H10q-12 ${n(-h / 2)} 0 ${n(-h)}Z`]
  },
  "cross-circ": {
    fit: fixed(32),
    draw: (w, h) => {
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
  bang: {
    fit: (text) => ({ width: text.width * 1.3 + 36, height: text.height * 1.5 + 30 }),
    draw: (w, h) => {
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

const shapeNames = new Map(
  Object.entries(otherNames).flatMap(([shape, names]) =>
    names.split(" ").map((name) => [name, shape] as const)
  )
)

/** The shape of a name. An unknown one is a rectangle. */
export function findShape(name: string): Shape {
  const known = shapeNames.get(name) ?? name
  return Object.hasOwn(shapes, known) ? shapes[known]! : rectangle
}
