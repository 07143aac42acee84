/*
 * Looks for a bullet's face in its own font, then in the fonts of its run, then with no family
 * named, and lets the resolver split the text to see which face has its characters.
 */
import type { ParsedFont } from "../../fonts/ParsedFont.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { FontFamily } from "../../fonts/TextMeasurer.ts"

/** The face whose outlines a bullet is drawn with, null when no face has its characters. */
export function findBulletFace(
  bulletText: string,
  bulletFont: string | undefined,
  run: { readonly fontFamily?: FontFamily; readonly fontFamilyEa?: FontFamily } | undefined,
  context: RendererContext
): ParsedFont | null {
  // measureBulletWidth then falls back on the text measurer.
  const resolver = context.textPathFontResolver
  if (!resolver) return null
  const own =
    bulletFont === undefined ? null : resolver.resolveFont(bulletFont, null, null, context)
  const wanted =
    own ??
    resolver.resolveFont(run?.fontFamily, run?.fontFamilyEa, null, context) ??
    resolver.resolveFont(null, null)
  const pieces = resolver.splitByFace?.(bulletText, { latin: wanted, eastAsian: wanted })
  // The face of the first piece stands for the whole bullet.
  return pieces ? (pieces[0]?.font ?? null) : wanted
}
