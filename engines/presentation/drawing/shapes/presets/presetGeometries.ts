/*
 * Draws two presets straight from arithmetic, each as a single closed path in pixels. Adjust
 * values pass through `adjustValue`, which fills in defaults, and those that are lengths through
 * `share`, which limits them. The resulting tag carries no paint, so that attributes can still be
 * added to it.
 */
import { HALF_TURN } from "../../../reading/geometry/guides/evaluateFormula.ts"
import { clockwiseArc } from "../paths/clockwiseArc.ts"
import type { AdjustValues } from "./evaluateGuides.ts"

type DrawPreset = (width: number, height: number, adjustValues: AdjustValues) => string

/** Presets that are drawn by a function in place of their definition. */
export const presetGeometries: ReadonlyMap<string, DrawPreset> = new Map([
  ["blockArc", drawBlockArc],
  ["round2SameRect", drawRound2SameRect]
])

function drawBlockArc(width: number, height: number, adjustValues: AdjustValues): string {
  const startAngle = adjustValue(adjustValues, "adj1", HALF_TURN)
  const endAngle = adjustValue(adjustValues, "adj2", 0)
  // Measured on the shorter side, so a box of 200 by 80 gets 25% of 80 = 20 by default.
  const thickness = share(adjustValues, "adj3", 25_000) * Math.min(width, height)
  const arc = (rx: number, ry: number) =>
    clockwiseArc(width / 2, height / 2, rx, ry, startAngle, endAngle)
  const outer = arc(width / 2, height / 2)
  // The same thickness comes off both radii: 100 and 40 become 80 and 20. As it is at most half
  // the short side, neither falls below 0.
  const inner = arc(width / 2 - thickness, height / 2 - thickness)
  // Runs along the outer arc, crosses to the inner arc's end and comes back against the clock; `Z`
  // closes the other end.
  return pathElement([
    `M ${outer.start.x} ${outer.start.y} ${outer.forward}`,
    `L ${inner.end.x} ${inner.end.y} ${inner.back} Z`
  ])
}

function drawRound2SameRect(width: number, height: number, adjustValues: AdjustValues): string {
  const shortSide = Math.min(width, height)
  const top = share(adjustValues, "adj1", 16_667) * shortSide
  const bottom = share(adjustValues, "adj2", 0) * shortSide
  // Goes clockwise from the end of the top left corner. Each corner's arc begins where the line
  // before it stopped, so the order of the pieces can't change.
  return pathElement([
    `M ${top} 0 L ${width - top} 0 ${corner(top, width, top)}`,
    `L ${width} ${height - bottom} ${corner(bottom, width - bottom, height)}`,
    `L ${bottom} ${height} ${corner(bottom, 0, height - bottom)}`,
    `L 0 ${top} ${corner(top, top, 0)} Z`
  ])
}

function corner(radius: number, x: number, y: number): string {
  return `A ${radius} ${radius} 0 0 1 ${x} ${y}`
}

/** A share of the short side, at most half of it. */
function share(adjustValues: AdjustValues, name: string, fallback: number): number {
  // Values count in 100,000ths: 16,667 gives 0.16667, 80,000 is cut to 0.5 and a negative one to
  // 0. Two corners on one side can thus meet but not overlap.
  return Math.max(0, Math.min(50_000, adjustValue(adjustValues, name, fallback))) / 100_000
}

function adjustValue(adjustValues: AdjustValues, name: string, fallback: number): number {
  // A missing value, NaN and infinity all give the fallback.
  const value = adjustValues[name]
  return Number.isFinite(value) ? value! : fallback
}

function pathElement(commands: readonly string[]): string {
  return `<path d="${commands.join(" ")}"/>`
}
