/*
 * Looks a font up in three steps, each taken only if the one before fails: the name itself, the
 * family that the mapping gives for it, and that family's CJK fallbacks.
 */
import type { FontMapping } from "../FontMapping.ts"
import { getCjkFallbackFonts } from "../names/fontFamilies.ts"
import { getMappedFont } from "../names/getMappedFont.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import type { FontFamily } from "../TextMeasurer.ts"

export type FontsByName = ReadonlyMap<string, ParsedFont>

/** The font of that name, or the one that stands in for it. */
export function findFont(
  fonts: FontsByName,
  name: FontFamily,
  mapping: FontMapping
): ParsedFont | null {
  if (!name) return null
  // Registration also enters the names that a face stands in for, so Calibri may give Carlito here
  // already.
  const own = fonts.get(name)
  if (own) return own
  const mapped = getMappedFont(name, mapping)
  if (!mapped) return null
  const standIn = fonts.get(mapped)
  if (standIn) return standIn
  const family = getCjkFallbackFonts(mapped).find((family) => fonts.has(family))
  return family ? fonts.get(family)! : null
}
