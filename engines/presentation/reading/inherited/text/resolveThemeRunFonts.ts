/*
 * Puts real font names from the theme's font scheme in place of the theme references in a run's
 * typefaces. A run with none of the three typefaces comes back as the same object; any other is
 * copied, with each typeface passed through the same lookup.
 */
import { withoutUndefined } from "../../../../office-files/index.ts"
import type { RunProperties } from "../../text/TextBody.ts"
import type { ComputeContext } from "../ComputeContext.ts"

type ThemeContext = Pick<ComputeContext, "theme">

/** Real fonts in place of "+mn-lt" and its like. */
export function resolveThemeRunFonts(
  context: ThemeContext,
  properties: RunProperties
): RunProperties {
  const { typeface, typefaceEa, typefaceCs } = properties
  if (typeface === undefined && typefaceEa === undefined && typefaceCs === undefined)
    return properties
  return withoutUndefined({
    ...properties,
    typeface: resolveThemeTypeface(context, typeface),
    typefaceEa: resolveThemeTypeface(context, typefaceEa),
    typefaceCs: resolveThemeTypeface(context, typefaceCs)
  })
}

/** Nothing where the theme has no font for that script. */
export function resolveThemeTypeface(
  { theme }: ThemeContext,
  typeface: string | undefined
): string | undefined {
  const fonts = theme?.fontScheme
  // Plain names such as "Arial" pass through, and so does "+mn-lt" when there is no font scheme to
  // look in.
  if (!fonts || !typeface?.startsWith("+")) return typeface
  switch (typeface) {
    case "+mj-lt":
      return fonts.majorLatin
    case "+mn-lt":
      return fonts.minorLatin
    case "+mj-ea":
      // An empty name counts as missing too, so the Japanese font then steps in.
      return fonts.majorEastAsian || fonts.majorJapanese
    case "+mn-ea":
      return fonts.minorEastAsian || fonts.minorJapanese
    case "+mj-cs":
      return fonts.majorComplexScript || undefined
    case "+mn-cs":
      return fonts.minorComplexScript || undefined
    default:
      return typeface
  }
}
