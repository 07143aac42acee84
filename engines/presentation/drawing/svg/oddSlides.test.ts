/*
 * Feeds slides of random, often absurd values through the whole drawing and checks that what comes
 * out is still usable SVG. The makers below build elements from short lists of chosen values,
 * mixing ordinary ones with zeros, negatives and numbers large enough to overflow. They all draw
 * from one shared generator, and groups call the element maker again for their children. No
 * picture is compared: the test asks only for no failed element, XML that parses and attributes
 * with real values.
 */
import { expect, it } from "vitest"
import { parseXmlTrees } from "../../../office-files/index.ts"
import { randomNumbers } from "../fonts/fixtures/damage.ts"
import { createRendererContext } from "../fonts/RendererContext.ts"
import { createWarningLogger } from "../fonts/WarningLogger.ts"
import { aParagraph, aTextBody } from "../layout/fixtures/aTextBody.ts"
import type {
  RendererColor,
  RendererEffects,
  RendererFill,
  RendererOutline
} from "../model/RendererPaint.ts"
import type {
  RendererElement,
  RendererGeometry,
  RendererTableCell,
  RendererTransform
} from "../model/RendererSlide.ts"
import { presetDefinitions } from "../shapes/presets/presetDefinitions.ts"
import { renderSlide } from "./renderSlide.ts"

/**
 * Each value depends on how many were drawn before it, so one more call in a maker changes
 * everything that follows.
 */
const random = randomNumbers(23)

it("draws whatever numbers a file may hold, as XML that can be read", async () => {
  for (let slideNumber = 1; slideNumber <= 400; slideNumber++) {
    const elements = Array.from({ length: 6 }, () => anElement(0))
    const warningLogger = createWarningLogger("collect")
    const svg = await renderSlide(
      { slideNumber, background: { fill: aFill() }, elements },
      { width: 960, height: 540 },
      createRendererContext({ warningLogger })
    )
    // tryToDraw swallows errors and leaves the element out, which still gives valid XML. Without
    // looking at the warnings, a crash in a renderer would pass unnoticed.
    const failed = warningLogger.warnings.filter(({ feature }) => feature === "element.failed")
    expect(failed).toEqual([])
    expect(() => parseXmlTrees(svg)).not.toThrow()
    // NaN in an attribute is well-formed XML, so the parser above wouldn't object. The pattern
    // stays within one pair of quotes: width="NaN" matches, the same word in a text doesn't.
    expect(svg).not.toMatch(/="[^"]*(NaN|Infinity|undefined)/)
  }
})

function anElement(depth: number): RendererElement {
  const transform = aFrame()
  const effects = someEffects()
  // Groups may start at depths 0, 1 and 2, so nothing lies deeper than 3 and the recursion ends.
  // They hold up to three children, or none.
  if (depth < 3 && oneOf([true, false, false])) {
    const children = Array.from({ length: random(4) }, () => anElement(depth + 1))
    return { type: "group", transform, childTransform: aFrame(), children, effects }
  }
  const drawn = { transform, geometry: aGeometry(), outline: anOutline(), effects }
  // All four candidates are built before one is picked, so each call draws random numbers for the
  // three that are thrown away as well.
  return oneOf<RendererElement>([
    { type: "connector", ...drawn },
    { type: "shape", ...drawn, fill: aFill() },
    anImage(transform),
    aTable(transform)
  ])
}

function anImage(transform: RendererTransform): RendererElement {
  const fill = aFill()
  const outline = anOutline()
  // Two shares of 0.5 leave nothing of the picture between them. 1e305 is near the limit of a
  // double: multiplied by 10,000 it becomes Infinity.
  const share = () => oneOf([0, 0.5, 1, -1e9, 1e305])
  const insets = () => ({ left: share(), top: share(), right: share(), bottom: share() })
  const percent = () => oneOf([0, 50_000, 100_000, -1e9])
  return {
    type: "image",
    transform,
    effects: someEffects(),
    imageData: "AAAA",
    mimeType: oneOf(["image/png", "image/svg+xml", "image/emf"]),
    geometry: aGeometry(),
    fill,
    ...(outline && { outline }),
    crop: insets(),
    stretch: insets(),
    ...(fill.type === "image" && fill.tile && { tile: fill.tile }),
    blipEffects: {
      grayscale: oneOf([true, false]),
      biLevel: oneOf([null, { threshold: percent() }]),
      blur: oneOf([null, { radius: aLength(), grow: true }]),
      lum: oneOf([null, { brightness: percent(), contrast: percent() }]),
      duotone: oneOf([null, { color1: aColor(), color2: aColor() }]),
      clrChange: oneOf([null, { clrFrom: aColor(), clrTo: aColor() }]),
      alphaModFix: percent()
    }
  }
}

/** Rows may have more cells than there are columns, and spans may reach beyond the table. */
function aTable(transform: RendererTransform): RendererElement {
  // There are at most three columns and rows, so a span of 1e9 or a border segment up to track 9
  // reaches far outside, and a layout that stepped through every spanned column would hardly
  // finish. A rowSpan of 0 covers the other end.
  const aCell = (): RendererTableCell => {
    const outline = anOutline()
    return {
      gridSpan: oneOf([1, 2, 1e9]),
      rowSpan: oneOf([1, 3, 0]),
      hMerge: oneOf([true, false]),
      fill: aFill(),
      textBody: aTextBody([aParagraph(oneOf(["", "text"]))]),
      ...(outline && {
        borders: { left: outline, bottom: outline },
        borderSegments: { top: [{ startTrack: 0, endTrack: 9, outline }] }
      })
    }
  }
  // Columns, rows and cells are drawn independently and may each be empty, so a table without any
  // column can still have rows with cells.
  return {
    type: "table",
    transform,
    columns: some(() => ({ width: aLength() })),
    rows: some(() => ({ height: aLength(), cells: some(aCell) })),
    rightToLeft: oneOf([true, false])
  }
}

function some<Item>(make: () => Item): Item[] {
  return Array.from({ length: random(4) }, make)
}

/**
 * Also used for the inner frame of groups. An extent of 0 there leads to the case in which
 * placeGroupChild scales by 1 instead of dividing by zero.
 */
function aFrame(): RendererTransform {
  return {
    offsetX: aLength(),
    offsetY: aLength(),
    extentWidth: aLength(),
    extentHeight: aLength(),
    rotation: anAngle(),
    flipH: oneOf([true, false]),
    flipV: oneOf([true, false])
  }
}

function aGeometry(): RendererGeometry {
  // The one place where NaN is part of the input, so here the drawing must keep it out of the
  // markup by itself. 2 ** 31 is one more than a signed 32-bit integer can hold.
  const numbers = [0, 50_000, -100_000, 2 ** 31, 1e300, Number.NaN]
  const adjustValues = { adj: oneOf(numbers), adj1: oneOf(numbers), adj2: oneOf(numbers) }
  const path = {
    commands: oneOf(["", "M 0 0 L 5 5 Z", "M 1 2 A 1 2 0 0 1 3 4"]),
    filled: oneOf([true, false]),
    stroked: oneOf([true, false]),
    width: oneOf([0, 10]),
    ...oneOf([{}, { fillModifier: "darken" as const }])
  }
  // Slicing from 0, 1 or 2 leaves two paths, one or none.
  return oneOf([
    { type: "preset", preset: oneOf(Object.keys(presetDefinitions)), adjustValues },
    { type: "custom", paths: [path, path].slice(random(3)) }
  ])
}

function aFill(): RendererFill {
  // Positions lie below 0 and above 1, and two are equal. Slicing from up to 4 can also leave a
  // gradient with no stops at all.
  const stops = [-3, 0.5, 0.5, 7]
    .slice(random(5))
    .map((position) => ({ position, color: aColor() }))
  const [centerX, centerY] = [oneOf([0, 0.3, -5]), oneOf([1, 0.5, 8])]
  const tile = { tx: aLength(), ty: 0, sx: oneOf([0, 1, -1, 1e9]), sy: 1 }
  // The image is cropped by 0.6 from the left and from the right, 1.2 together, so less than
  // nothing of its width remains.
  return oneOf<RendererFill>([
    { type: "none" },
    { type: "background" },
    { type: "solid", color: aColor() },
    { type: "gradient", gradientType: "linear", stops, angle: anAngle() },
    { type: "gradient", gradientType: "radial", stops, angle: 0, centerX, centerY },
    { type: "pattern", preset: "pct5", foregroundColor: aColor(), backgroundColor: aColor() },
    {
      type: "image",
      imageData: "AAAA",
      mimeType: "image/png",
      crop: { left: 0.6, right: 0.6, top: -3, bottom: 0 },
      ...oneOf([{}, { tile: { ...tile, flip: "xy" as const, align: "ctr" as const } }])
    }
  ])
}

function anOutline(): RendererOutline | null {
  const end = { type: oneOf(["triangle", "oval", "arrow"] as const), width: "lg", length: "sm" }
  const fill = aFill()
  // The keys tell the fills apart: a color means solid, stops a gradient, a preset a pattern. The
  // others, which are none, background and image, become null, an outline without paint.
  return {
    width: aLength(),
    fill: "color" in fill || "stops" in fill || "preset" in fill ? fill : null,
    dashStyle: "sysDot",
    customDash: oneOf([[], [{ dash: 0, space: 0 }], [{ dash: 1e9, space: -5 }]]),
    headEnd: null,
    tailEnd: oneOf([null, end as RendererOutline["tailEnd"]]),
    ...oneOf([{}, { compound: "dbl" as const }])
  }
}

function someEffects(): RendererEffects | null {
  // One set of numbers serves as outer shadow, inner shadow and reflection. A scale of 0 flattens
  // the copy to nothing, and a skew of 90 degrees has a tangent without bounds.
  const copy = {
    blurRadius: aLength(),
    distance: aLength(),
    direction: anAngle(),
    scaleX: oneOf([0, 1, -1]),
    scaleY: oneOf([1, -1]),
    skewX: oneOf([0, 90]),
    skewY: 0,
    alignment: oneOf(["tl", "b", "ctr"] as const),
    rotateWithShape: oneOf([true, false]),
    color: aColor()
  }
  // The fade starts and ends at the same position, so its length is 0, which a division by that
  // length would not survive.
  const fade = { startAlpha: 1, startPosition: 0, endAlpha: 0, endPosition: 0, fadeDirection: 90 }
  return oneOf<RendererEffects | null>([
    null,
    { outerShadow: copy, reflection: { ...copy, ...fade } },
    { innerShadow: copy, glow: { radius: aLength(), color: aColor() }, softEdge: { radius: 0 } }
  ])
}

function aColor(): RendererColor {
  // An alpha of 2 lies above full opacity.
  return { hex: "#12ABef", alpha: oneOf([0, 0.5, 1, 2]) }
}

function aLength(): number {
  return oneOf([0, 1, 9525, 952_500, -1e6, 2 ** 31, 27_273_042_316_900])
}

function anAngle(): number {
  return oneOf([0, 45, -30, 1e6])
}

function oneOf<Value>(values: readonly Value[]): Value {
  // The assertion holds for lists with at least one entry; an empty one would give undefined.
  return values[random(values.length)]!
}
