/*
 * Builds a `font-family` value from families in order of preference, closed by a generic one that
 * is chosen by the first name.
 */
import { escapeXml } from "../../../metafile/index.ts"
import { metricCompatibleFamily } from "../../fonts/names/fontFamilies.ts"
import { getMappedFont } from "../../fonts/names/getMappedFont.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { FontFamily } from "../../fonts/TextMeasurer.ts"

/** What the `font-family` attribute says: each family, and behind it those that stand in for it. */
export function buildFontFamilyValue(
  fonts: readonly FontFamily[],
  context: Pick<RendererContext, "fontMapping">
): string | null {
  const families = new Set<string>()
  for (const font of fonts) {
    if (!font) continue
    const standIns = [getMappedFont(font, context.fontMapping), metricCompatibleFamily(font)]
    for (const family of [font, ...standIns]) if (family) families.add(family)
  }
  const [first] = families
  // With no family at all, `writeFace` leaves the attribute out.
  if (first === undefined) return null
  return [...Array.from(families, quote), getGenericFamily(first)].join(", ")
}

/** A quote or a backslash would end the name. */
function quote(family: string): string {
  // The backslashes are for CSS and must come before the XML escaping, which is for the attribute
  // around it.
  return `'${escapeXml(family.replaceAll(/[\\']/g, "\\$&"))}'`
}

const SERIF = new Set(["times new roman", "georgia", "cambria"])

export function getGenericFamily(fontFamily: string): "serif" | "sans-serif" {
  const name = fontFamily.toLowerCase()
  // "MS Serif" counts as serif, "Microsoft Sans Serif" does not.
  const isSerif =
    name.includes("mincho") ||
    name.includes("明朝") ||
    SERIF.has(name) ||
    (name.includes("serif") && !name.includes("sans"))
  return isSerif ? "serif" : "sans-serif"
}
