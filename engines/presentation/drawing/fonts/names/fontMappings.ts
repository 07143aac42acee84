import type { FontMapping } from "../FontMapping.ts"
import { STAND_INS } from "./standIns.ts"

/** Decides which shipped families a deck needs. */
export const FONT_MAPPING: FontMapping = Object.fromEntries(
  Object.entries(STAND_INS).flatMap(([family, { same = "", like = "" }]) =>
    [...same.split("|"), ...like.split("|")].filter(Boolean).map((name) => [name, family])
  )
)

/** For drawing slides. */
export const PRESENTATION_FONT_MAPPING = FONT_MAPPING

/** Of a context whose creator gives none. */
export const DEFAULT_FONT_MAPPING = FONT_MAPPING

/** The mapping that a rendering works with. Its own rows win over the usual ones. */
export function createFontMapping(option?: FontMapping): FontMapping {
  if (!option || option === FONT_MAPPING) return FONT_MAPPING
  return { ...FONT_MAPPING, ...option }
}

/** For each family the names that it stands in for, in the mapping's order. */
export function buildReverseMapping(mapping: FontMapping): ReadonlyMap<string, readonly string[]> {
  const names = new Map<string, string[]>()
  for (const [name, family] of Object.entries(mapping)) {
    const others = names.get(family)
    if (others) others.push(name)
    else names.set(family, [name])
  }
  return names
}
