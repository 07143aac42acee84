/*
 * Builds the table of named numbers that a preset's paths, text rectangle and connection sites are
 * read with. Built-in guides come first, then adjust values, then the preset's own formulas.
 */
import { builtinGuides } from "../../../reading/geometry/guides/builtinGuides.ts"
import {
  evaluateFormula,
  type GuideTable
} from "../../../reading/geometry/guides/evaluateFormula.ts"
import type { PresetDefinition } from "./PresetDefinition.ts"

/** What a shape sets of its preset's adjust values. */
export type AdjustValues = Readonly<Record<string, number>>

export function evaluateGuides(
  { av = "", gd = "" }: PresetDefinition,
  width: number,
  height: number,
  adjustValues: AdjustValues
): GuideTable {
  const guides = builtinGuides(width, height)
  const defaults = av.split(" ")
  // An empty `av` splits into a single piece, so the loop doesn't run.
  for (let i = 0; i + 1 < defaults.length; i += 2) {
    const name = defaults[i]!
    const value = Object.hasOwn(adjustValues, name) ? adjustValues[name] : undefined
    guides.set(name, Number.isFinite(value) ? value! : Number(defaults[i + 1]))
  }
  // The order matters: a formula sees just the guides set before it, and a repeated name replaces
  // the earlier value.
  for (const guide of gd === "" ? [] : gd.split(";")) {
    const [name, ...formula] = guide.split(" ")
    guides.set(name!, evaluateFormula(formula, guides))
  }
  return guides
}
