import { invertCssColor } from "../colour/cssColors.ts"

/** How a surface draws under one of the sixteen binary raster operations. */
export interface Rop2Paint {
  readonly operation: string
  readonly color: (color: string) => string
  /** Whether the surface gives GDI's pixels for every colour. */
  readonly exact: boolean
}

const same = (color: string) => color
const clear = () => "rgba(0,0,0,0)"
const black = () => "#000000"
const white = () => "#ffffff"

const exactly = (operation: string, color: (color: string) => string): Rop2Paint => ({
  operation,
  color,
  exact: true
})
/** Right for black and white pens, and close for others: the surface mixes where GDI takes bits. */
const nearly = (operation: string, color: (color: string) => string): Rop2Paint => ({
  operation,
  color,
  exact: false
})

const paints: Partial<Record<number, Rop2Paint>> = {
  1: exactly("source-over", black),
  2: nearly("exclusion", white),
  3: nearly("multiply", invertCssColor),
  4: exactly("source-over", invertCssColor),
  5: nearly("difference", same),
  6: exactly("difference", white),
  7: nearly("difference", same),
  8: nearly("difference", white),
  9: nearly("multiply", same),
  10: nearly("difference", invertCssColor),
  11: exactly("source-over", clear),
  12: nearly("screen", invertCssColor),
  13: exactly("source-over", same),
  14: nearly("difference", white),
  15: nearly("screen", same),
  16: exactly("source-over", white)
}

export function rop2Paint(rop2: number): Rop2Paint {
  return paints[rop2] ?? paints[13]!
}
