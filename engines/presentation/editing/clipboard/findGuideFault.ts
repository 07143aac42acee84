/*
 * Checks the formulas and guide names of a custom geometry, and returns the first fault as text or
 * undefined when there is none.
 */
import { builtinGuides } from "../../reading/geometry/guides/builtinGuides.ts"
import { childOf, type PortableElement, withDescendants } from "./PortableElement.ts"

const OPERAND_COUNTS: Readonly<Record<string, number>> = {
  "*/": 3,
  "+-": 3,
  "+/": 3,
  "?:": 3,
  abs: 1,
  at2: 2,
  cat2: 3,
  cos: 2,
  max: 2,
  min: 2,
  mod: 3,
  pin: 3,
  sat2: 3,
  sin: 2,
  sqrt: 1,
  tan: 2,
  val: 1
}

const NUMBER = /^-?\d+$/
/** Texts, and not places. */
const WORDS: ReadonlySet<string> = new Set(["name", "fmla", "fill", "stroke", "extrusionOk"])

/** In a geometry of its own, a shape may name only guides that it has. */
export function findGuideFault(geometry: PortableElement): string | undefined {
  const known = new Set(builtinGuides(1, 1).keys())
  const isKnown = (operand: string) => NUMBER.test(operand) || known.has(operand)
  for (const list of ["a:avLst", "a:gdLst"]) {
    for (const { attributes } of childOf(geometry, list)?.children ?? []) {
      const [operator = "", ...operands] = attributes.get("fmla")!.trim().split(/ +/)
      const isComplete = operands.length === OPERAND_COUNTS[operator]
      if (!isComplete || !operands.every(isKnown)) return "a:gd has a formula without a value"
      // Added only once its own formula has passed, so a new name is of use just to the guides
      // after it.
      known.add(attributes.get("name")!)
    }
  }
  const unknown = withDescendants(geometry)
    .filter(({ name }) => name !== "a:gd")
    .flatMap(({ attributes }) => Array.from(attributes))
    .find(([key, value]) => !WORDS.has(key) && !isKnown(value))
  return unknown && `there is no guide "${unknown[1]}"`
}
