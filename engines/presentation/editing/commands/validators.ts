/*
 * Checks the fields of commands before an operation gets them. The checks return nothing: a bad
 * value throws a plain Error, which runCommand.ts takes for a refusal. Fractions in a frame pass,
 * and wholeFrame rounds them afterwards. Most messages begin with the command; that of
 * requireXmlText begins with the field, and the runner adds the kind.
 */
import { asEmu, withoutImpossible } from "../../../office-files/index.ts"
import type { PresetGeometry } from "../../reading/shapes/ShapeNode.ts"
import type { OutlinePatch } from "../../writing/writeOutline.ts"
import type { NewShapeFrame } from "../newShapes.ts"

/** Each names the command that uses it, and refuses rather than correct anything. */

/** Files have no places further out, nor larger sizes. */
const LARGEST_EMU = 27_273_042_316_900

export function requireFiniteEmu(value: number, command: string, field: string): void {
  // Negated, and not turned round to >, so that NaN is refused as well: it compares false with
  // everything.
  if (!(Math.abs(value) <= LARGEST_EMU)) {
    throw new Error(`${command}: ${field} must be a finite EMU value`)
  }
}

export function requirePositiveFiniteEmu(value: number, command: string, field: string): void {
  if (!(value > 0 && value <= LARGEST_EMU)) {
    throw new Error(`${command}: ${field} must be a finite EMU value greater than 0`)
  }
}

export function requireFrame(
  { offsetX, offsetY, width, height }: NewShapeFrame,
  command: string,
  { isFlat = false } = {}
): void {
  requireFiniteEmu(offsetX, command, "offsetX")
  requireFiniteEmu(offsetY, command, "offsetY")
  for (const [field, size] of Object.entries({ width, height })) {
    // With isFlat exactly 0 gets through, while a negative size or NaN is still refused.
    if (!isFlat || size !== 0) requirePositiveFiniteEmu(size, command, field)
  }
}

/** Files count in whole EMU. */
export const wholeFrame = ({ offsetX, offsetY, width, height }: NewShapeFrame) => ({
  offsetX: asEmu(Math.round(offsetX)),
  offsetY: asEmu(Math.round(offsetY)),
  width: asEmu(Math.round(width)),
  height: asEmu(Math.round(height))
})

/**
 * In EMU, of which a point has 12,700, so this is 1,584 points.
 */
const WIDEST_LINE = 20_116_800

function requireLineWidth(value: number, command: string): void {
  // Refuses 0, negative widths and NaN, so that just the upper end is left to test.
  requirePositiveFiniteEmu(value, command, "width")
  if (value > WIDEST_LINE) throw new Error(`${command}: width must be at most ${WIDEST_LINE}`)
}

export function requireOutline(outline: OutlinePatch, command: string, field: string): void {
  const { width, fill, dashStyle, arrows } = outline
  // One of the four is enough, and of these only the width is looked at further. A width of 0
  // counts as set here and is then refused by requireLineWidth.
  if (width === undefined && !fill && dashStyle === undefined && !arrows) {
    throw new Error(`${command}: ${field} must set width, fill, dashStyle or arrows`)
  }
  if (width !== undefined) requireLineWidth(width, command)
}

export function requireInteger(value: number, command: string, field: string): void {
  // Whole numbers beyond 2^53 - 1 are refused, too, as not all of them can be held exactly.
  if (!Number.isSafeInteger(value)) throw new Error(`${command}: ${field} must be a whole number`)
}

export function requireAdjustValues(
  values: PresetGeometry["adjustValues"] = {},
  command: string
): void {
  for (const [name, value] of Object.entries(values)) {
    requireInteger(value, command, `adjustValues.${name}`)
  }
}

export function requireName(value: string, command: string, field: string): void {
  // The trim is for the test alone: " A " passes and keeps its spaces.
  if (value.trim() === "") throw new Error(`${command}: ${field} must be a non-empty string`)
}

/** Where it would be lost, nobody would know what a word meant. */
export function requireXmlText(value: string, field: string): void {
  if (withoutImpossible(value) !== value) {
    throw new Error(`${field} contains a forbidden XML character`)
  }
}
