/*
 * Takes a text's direction from its first character of class L, R or arabic; digits and signs
 * alone give undefined.
 */
import { bidiClassOf } from "./bidiClassOf.ts"
import type { Direction } from "./runDirections.ts"

/** That of its first letter. */
export function firstDirection(text: string): Direction | undefined {
  for (let at = 0; at < text.length; at++) {
    const kind = bidiClassOf(text, at)
    if (kind === "L") return "L"
    if (kind === "R" || kind === "arabic") return "R"
  }
  return undefined
}
