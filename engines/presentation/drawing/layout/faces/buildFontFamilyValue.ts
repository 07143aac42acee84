/*
 * Turns a list of font names into a quoted and escaped fallback list that ends in a generic
 * family. Results are kept for each font mapping object and go when it goes, so a mapping must not
 * be changed in place once it has been used here.
 */
import { escapeXml } from "../../../../metafile/index.ts"
import type { FontMapping } from "../../fonts/FontMapping.ts"
import { metricCompatibleFamily } from "../../fonts/names/fontFamilies.ts"
import { getMappedFont } from "../../fonts/names/getMappedFont.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { FontFamily } from "../../fonts/TextMeasurer.ts"

const MOST_KNOWN = 1000
const known = new WeakMap<FontMapping, Map<string, string | null>>()

/** What the `font-family` attribute says: each family, and behind it those that stand in for it. */
export function buildFontFamilyValue(
  fonts: readonly FontFamily[],
  { fontMapping }: Pick<RendererContext, "fontMapping">
): string | null {
  const values = known.get(fontMapping) ?? new Map<string, string | null>()
  known.set(fontMapping, values)
  // Null and "" give the same key, which does no harm, since both are skipped.
  const key = fonts.join("\0")
  let value = values.get(key)
  // Null is a remembered result as well; only undefined means that the list has not been built.
  if (value === undefined) {
    value = listFamilies(fonts, fontMapping)
    // A full map is emptied at once, which costs no more than building the values again.
    if (values.size >= MOST_KNOWN) values.clear()
    values.set(key, value)
  }
  return value
}

function listFamilies(fonts: readonly FontFamily[], fontMapping: FontMapping): string | null {
  const families = new Set<string>()
  for (const font of fonts) {
    if (!font) continue
    const standIns = [getMappedFont(font, fontMapping), metricCompatibleFamily(font)]
    for (const family of [font, ...standIns]) if (family) families.add(family)
  }
  // The first name asked for settles the generic family, whatever stands in for it.
  const [first] = families
  if (first === undefined) return null
  return [...Array.from(families, quote), getGenericFamily(first)].join(", ")
}

/** A quote or a backslash would end the name. */
function quote(family: string): string {
  return `'${escapeXml(family.replaceAll(/[\\']/g, "\\$&"))}'`
}

const SERIF = new Set(["times new roman", "georgia", "cambria"])

export function getGenericFamily(fontFamily: string): "serif" | "sans-serif" {
  const name = fontFamily.toLowerCase()
  // "MS Sans Serif" contains "serif" too, hence the check for "sans".
  const isSerif =
    name.includes("mincho") ||
    name.includes("明朝") ||
    SERIF.has(name) ||
    (name.includes("serif") && !name.includes("sans"))
  return isSerif ? "serif" : "sans-serif"
}
