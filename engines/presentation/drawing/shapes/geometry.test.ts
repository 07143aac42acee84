/*
 * Checks geometry from single guide formulas up to finished SVG tags and text rectangles. The
 * tables hold one case per row, and most markup is compared as whole text, so the order of
 * attributes matters as much as the numbers. Where floating point would blur that text, `rounded`
 * evens it out first. The tests share no changing state and can run in any order.
 */
import { expect, it } from "vitest"
import { arcTo } from "../../reading/geometry/arcTo.ts"
import { buildPath } from "../../reading/geometry/buildPath.ts"
import { builtinGuides } from "../../reading/geometry/guides/builtinGuides.ts"
import { evaluateFormula } from "../../reading/geometry/guides/evaluateFormula.ts"
import { customPathsStayInBox } from "./paths/customPathsStayInBox.ts"
import { presetDefinitions } from "./presets/presetDefinitions.ts"
import { presetShapePaths, presetTextRect } from "./presets/presetShape.ts"
import { getPresetGeometrySvg, renderGeometry } from "./renderGeometry.ts"
import { getTextRectInsets, hasNoTextLineRoom } from "./textRectInsets.ts"

/**
 * A quarter turn in the angle unit of DrawingML, 60,000 to a degree: 90 * 60,000.
 */
const QUARTER = 5_400_000

// With x as 3 and y as 4, `+- x y 1` is 3 + 4 - 1 = 6 and `cat2 10 x y` is 10 * 3/5 = 6. The odd
// rows fix what bad input gives: a division by zero, the root of a negative number, an overflow,
// an unknown name and an unknown operator all give 0, and an operand left out counts as 0.
it.each([
  ["val x", 3],
  ["+- x y 1", 6],
  ["*/ x y 2", 6],
  ["*/ x y 0", 0],
  ["+/ x y 7", 1],
  ["+/ x y 0", 0],
  ["pin 0 x 2", 2],
  ["pin 4 x 9", 4],
  ["min x y", 3],
  ["max x y", 4],
  ["abs -7", 7],
  ["sqrt 9", 3],
  ["sqrt -9", 0],
  ["sin x cd4", 3],
  ["cos x cd2", -3],
  ["tan x cd8", 3],
  ["at2 0 1", QUARTER],
  ["mod x y 0", 5],
  ["cat2 10 x y", 6],
  ["sat2 10 x y", 8],
  ["?: 0 x y", 4],
  ["?: 1 x y", 3],
  ["+- x y", 7],
  ["*/ 1e300 1e300 1", 0],
  ["val nobody", 0],
  ["pow x y", 0]
])("%s", (formula, value) => {
  const guides = new Map([...builtinGuides(1, 1), ["x", 3], ["y", 4]])
  expect(evaluateFormula(formula.split(" "), guides)).toBeCloseTo(value, 9)
})

it("draws every preset, and whatever adjust values it is given", () => {
  // NaN must fall back to the default, but 1e300 is finite and goes into the formulas, where
  // products of it can overflow.
  const odd = [0, -1e9, 1e300, Number.NaN]
  for (const preset of Object.keys(presetDefinitions)) {
    // Sets `adj` and `adj1` to `adj8` at once to the same value. Names that a preset doesn't
    // declare have no effect, so one object fits them all.
    const adjustValues = odd.map((value) =>
      Object.fromEntries(Array.from({ length: 9 }, (_, i) => [i ? `adj${i}` : "adj", value]))
    )
    for (const values of [{}, ...adjustValues]) {
      const markup = getPresetGeometrySvg(preset, 120, 80, values)
      expect(markup, preset).toMatch(/^<(path|g) .*d="M -?[\d.]+/)
      // One guide that isn't finite would show up here as a word within the path data.
      expect(markup, preset).not.toMatch(/NaN|Infinity|undefined/)
    }
  }
})

it("begins a flat block arc where its definition does", () => {
  const adjustValues = { adj1: QUARTER / 2, adj2: QUARTER }
  // `presetShapePaths` reads the definition, while `getPresetGeometrySvg` below takes the drawing
  // function that replaces it. In a box that isn't square the two agree only if both read the
  // angle in the same way, here 45 degrees.
  const [path] = presetShapePaths("blockArc", 200, 80, adjustValues)!
  const drawn = getPresetGeometrySvg("blockArc", 200, 80, adjustValues)
  expect(startOf(drawn)).toBe(startOf(path!.commands))
})

it("draws a ring when an arc begins where it ends", () => {
  const ring = getPresetGeometrySvg("blockArc", 100, 100, { adj1: 0, adj2: 0 })
  // SVG draws nothing for an arc that ends where it starts, so each of the two circles needs two
  // halves. The default thickness is 25% of 100, which leaves the inner one a radius of 25.
  expect(ring.match(/A /g)).toHaveLength(4)
  expect(rounded(ring)).toBe(
    '<path d="M 100 50 A 50 50 0 0 1 0 50 A 50 50 0 0 1 100 50 ' +
      'L 75 50 A 25 25 0 0 0 25 50 A 25 25 0 0 0 75 50 Z"/>'
  )
})

// Each box is 40 by 20. The round corners come from 16,667 / 100,000 * 20 = 3.3334, and the lower
// ones have radius 0, which SVG draws as straight lines. `__proto__` stands for names that a plain
// object lookup would find by inheritance; it must end up as the rectangle.
it.each([
  {
    when: "one path is filled and stroked",
    preset: "triangle",
    markup: '<path fill-rule="evenodd" d="M 0 20 L 20 0 L 40 20 Z"/>'
  },
  {
    when: "lines lie over the filled paths",
    preset: "flowChartPredefinedProcess",
    markup:
      '<g fill-rule="evenodd"><path stroke="none" d="M 0 0 L 40 0 L 40 20 L 0 20 Z"/>' +
      '<path fill="none" d="M 5 0 L 5 20 M 35 0 L 35 20"/>' +
      '<path fill="none" d="M 0 0 L 40 0 L 40 20 L 0 20 Z"/></g>'
  },
  {
    when: "top corners are round",
    preset: "round2SameRect",
    markup:
      '<path d="M 3.3334 0 L 36.6666 0 A 3.3334 3.3334 0 0 1 40 3.3334 L 40 20 A 0 0 0 0 1 40 20 ' +
      'L 0 20 A 0 0 0 0 1 0 20 L 0 3.3334 A 3.3334 3.3334 0 0 1 3.3334 0 Z"/>'
  },
  {
    when: "no preset has the name",
    preset: "__proto__",
    markup: '<path fill-rule="evenodd" d="M 0 0 L 40 0 L 40 20 L 0 20 Z"/>'
  }
])("when $when", ({ preset, markup }) => {
  expect(rounded(getPresetGeometrySvg(preset, 40, 20, {}))).toBe(markup)
})

it("puts line ends on the open paths of a custom geometry, and on all of a preset's group", () => {
  // Both paths have a space of 10 by 10, so in the box of 40 by 20 x grows by 4 and y by 2. Only
  // the second is open and gets the marker.
  const square = { commands: "M 0 0 L 10 0 L 10 10 Z", width: 10, height: 10 }
  const line = { commands: "M 0 5 L 10 5", filled: false, width: 10, height: 10 }
  expect(renderGeometry({ type: "custom", paths: [square, line] }, 40, 20, 'marker-end="e"')).toBe(
    '<g fill-rule="evenodd"><path d="M 0 0 L 40 0 L 40 20 Z"/>' +
      '<path fill="none" marker-end="e" d="M 0 10 L 40 10"/></g>'
  )
  const arc = { type: "preset", preset: "arc", adjustValues: {} } as const
  expect(renderGeometry(arc, 40, 20, 'marker-end="e"')).toMatch(/^<g marker-end="e" fill-rule/)
  // No paths give no markup at all, not an empty group.
  expect(renderGeometry({ type: "custom", paths: [] }, 40, 20)).toBe("")
  // Its own paint must not meet the shape's in one tag.
  const dark = { ...square, fillModifier: "darken" } as const
  expect(renderGeometry({ type: "custom", paths: [dark] }, 40, 20)).toMatch(/^<g fill-rule/)
})

it("follows an arc that is seen from the centre of a flat ellipse", () => {
  // Starts at the rightmost point of an ellipse with radii 20 and 10 and turns by 45 degrees.
  // Using the angle as the ellipse's parameter instead would end off the diagonal.
  const { end } = arcTo({ x: 40, y: 10 }, 20, 10, 0, QUARTER / 2)
  // At half a quarter the point lies on the diagonal through the centre (20, 10).
  expect(end.x - 20).toBeCloseTo(end.y - 10, 9)
  // Nine quarters back would end a quarter turn away from the start, at x = 20. Ending at 40 with
  // two arcs shows that the turn is held to one full circle.
  const turn = arcTo({ x: 40, y: 10 }, 20, 10, 0, -9 * QUARTER)
  expect(turn.commands.match(/A /g)).toHaveLength(2)
  expect(turn.end.x).toBeCloseTo(40, 9)
})

it("reads a path's size, fill and stroke from its description", () => {
  // In a box 40 wide `hc` is 20, and the unknown `nobody` becomes 0, hence `L 20 0`.
  const guides = builtinGuides(40, 20)
  expect(buildPath("6x4 darken unstroked M 0 1 L hc nobody Z", guides)).toEqual({
    commands: "M 0 1 L 20 0 Z",
    width: 6,
    height: 4,
    stroked: false,
    fillModifier: "darken"
  })
})

// The space of 10 is drawn at 100, so 10.04 lands on 100.4, within the half pixel allowed, and
// 10.2 on 102, outside it. The arc fails whatever its numbers are, even in lower case.
it.each([
  { commands: "M 0 0 L 10.04 10", isInside: true },
  { commands: "M 0 0 L 10.2 10", isInside: false },
  { commands: "M 0 0 L 0 -1", isInside: false },
  { commands: "M 0 0 a 5 5 0 0 1 5 5", isInside: false }
])("$commands stays in its box: $isInside", ({ commands, isInside }) => {
  expect(customPathsStayInBox([{ commands, width: 10, height: 10 }], 100, 100)).toBe(isInside)
})

it("places text in the rectangle of its shape", () => {
  const ellipse = { type: "preset", preset: "ellipse", adjustValues: {} } as const
  // The rectangle's corners lie on the ellipse at 45 degrees, so each side is about 14.64 in from
  // the box.
  const inset = 50 * (1 - Math.SQRT1_2)
  const insets = getTextRectInsets(ellipse, 100, 100)
  for (const side of Object.values(insets)) expect(side).toBeCloseTo(inset, 3)
  expect(presetTextRect("line", 100, 50, {})).toEqual({ left: 0, top: 0, right: 100, bottom: 50 })

  const extent = { width: 1000, height: 500 }
  const custom = (sides: readonly number[]) => {
    const [left, top, right, bottom] = sides as [number, number, number, number]
    return { type: "custom", paths: [], textRect: { ...extent, left, top, right, bottom } } as const
  }
  // The space of 1000 by 500 shrinks to a tenth: left 100 becomes 10, right 800 becomes 80 and so
  // lies 20 from the edge, and bottom 250 becomes 25 of 50. Swapped corners must give the same.
  const expected = { left: 10, top: 0, right: 20, bottom: 25 }
  expect(getTextRectInsets(custom([100, 0, 800, 250]), 100, 50)).toEqual(expected)
  expect(getTextRectInsets(custom([800, 250, 100, 0]), 100, 50)).toEqual(expected)
  expect(hasNoTextLineRoom(custom([100, 0, 800, 250]), false, 100, 50)).toBe(false)
  expect(hasNoTextLineRoom(custom([0, 0, 0, 0]), false, 100, 50)).toBe(true)
})

/**
 * The point of the first move, rounded, or undefined if there is none.
 */
function startOf(commands: string): string | undefined {
  return /M (\S+ \S+)/.exec(rounded(commands))?.[1]
}

/**
 * Touches only numbers with a decimal point, so flags and whole numbers stay as written. A tiny
 * rest such as `-6.1e-15` becomes `0`, without its sign.
 */
function rounded(markup: string): string {
  return markup.replaceAll(/-?\d+\.\d+(e-\d+)?/g, (number) => String(+Number(number).toFixed(4)))
}
