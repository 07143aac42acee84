import type { FontMapping } from "../FontMapping.ts"
import type { FontFamily } from "../TextMeasurer.ts"

/** A word for a weight at the end of a name, with what separates it: " Light", "-Semi Bold". */
const WEIGHT_SUFFIX =
  /(?:^|[\s_-]+)(?:(?:extra|ultra|semi|demi)[\s-]?(?:light|bold|black)|thin|hairline|light|regular|normal|book|medium|demi|bold|heavy|black)$/i
/** No real name is longer, and cutting word after word off a huge one takes for ever. */
const LONGEST_NAME = 200
const MAPPED_FONTS_PER_MAPPING = 1000

const caches = new WeakMap<FontMapping, Map<string, string | null>>()

/** The family that stands in for a font, null for a name without one. */
export function getMappedFont(fontFamily: FontFamily, mapping: FontMapping): string | null {
  if (!fontFamily) return null
  let cache = caches.get(mapping)
  if (!cache) caches.set(mapping, (cache = new Map()))
  const known = cache.get(fontFamily)
  if (known !== undefined) return known
  const mapped = resolveMappedFont(fontFamily, mapping)
  if (cache.size >= MAPPED_FONTS_PER_MAPPING) cache.clear()
  cache.set(fontFamily, mapped)
  return mapped
}

/** "Calibri Light" stands where "Calibri" does; a family that nothing is known of stands for itself. */
export function resolveMappedFont(fontFamily: string, mapping: FontMapping): string | null {
  const mapped = lookupMappedFont(fontFamily, mapping)
  if (mapped !== null || fontFamily.length > LONGEST_NAME) return mapped
  let name = fontFamily
  for (let suffix = WEIGHT_SUFFIX.exec(name); suffix; suffix = WEIGHT_SUFFIX.exec(name)) {
    name = name.slice(0, suffix.index)
    if (name === "") return null
    const mappedShorter = lookupMappedFont(name, mapping)
    if (mappedShorter !== null) return mappedShorter
  }
  return name === fontFamily ? null : name
}

/** Forgives full-width letters and another case. */
export function lookupMappedFont(fontFamily: string, mapping: FontMapping): string | null {
  for (const name of [fontFamily, normalizeFullWidth(fontFamily)]) {
    if (Object.hasOwn(mapping, name)) return mapping[name]!
  }
  return foldedNames(mapping).get(foldName(fontFamily)) ?? null
}

const folded = new WeakMap<FontMapping, ReadonlyMap<string, string>>()

function foldedNames(mapping: FontMapping): ReadonlyMap<string, string> {
  const known = folded.get(mapping)
  if (known) return known
  const names = new Map<string, string>()
  for (const [name, family] of Object.entries(mapping)) {
    if (!names.has(foldName(name))) names.set(foldName(name), family)
  }
  folded.set(mapping, names)
  return names
}

/** A name as it is compared with others. */
export function foldName(name: string): string {
  return normalizeFullWidth(name).toLowerCase()
}

const FULL_WIDTH = /[\u3000\uff01-\uff5e]/

/** Japanese decks write "ＭＳ Ｐゴシック". */
function normalizeFullWidth(name: string): string {
  if (!FULL_WIDTH.test(name)) return name
  return name
    .replaceAll(/[\uff01-\uff5e]/g, (char) => String.fromCharCode(char.charCodeAt(0) - 0xfee0))
    .replaceAll("\u3000", " ")
}
