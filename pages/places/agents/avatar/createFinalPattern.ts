import { randomColor, type WeightedColor } from "./randomColor.ts"

/** Which halves of a pattern mirror each other: below and above, left and right, or both. */
export type PatternSymmetry = "HORIZONTAL" | "VERTICAL" | "QUAD"

/** Rows of cells. The ground shows through null. */
export type Pattern = (string | null)[][]

/** Colours each cell of a half, or a quarter, with this chance, and mirrors it. */
export function createFinalPattern(
  width: number,
  height: number,
  symmetry: PatternSymmetry,
  scheme: readonly WeightedColor[],
  chance: number,
  random = Math.random
): Pattern {
  const columns = symmetry === "HORIZONTAL" ? width : width / 2
  const rows = symmetry === "VERTICAL" ? height : height / 2
  const pattern = Array.from({ length: Math.ceil(rows) }, () =>
    Array.from({ length: Math.ceil(columns) }, () =>
      random() < chance ? randomColor(scheme, random) : null
    )
  )
  if (symmetry !== "QUAD") {
    return reflect(symmetry, pattern, !Number.isInteger(columns) || !Number.isInteger(rows))
  }
  // One of its sides can be odd alone.
  const wide = reflect("VERTICAL", pattern, !Number.isInteger(columns))
  return reflect("HORIZONTAL", wide, !Number.isInteger(rows))
}

/** In an odd pattern, the row or column in the middle stands once. */
export function reflect(symmetry: PatternSymmetry, pattern: Pattern, isOdd: boolean): Pattern {
  const skipped = isOdd ? 1 : 0
  if (symmetry === "HORIZONTAL") return [...pattern, ...pattern.toReversed().slice(skipped)]
  const wide = pattern.map((row) => row.slice(skipped).toReversed().concat(row))
  return symmetry === "VERTICAL" ? wide : reflect("HORIZONTAL", wide, isOdd)
}
