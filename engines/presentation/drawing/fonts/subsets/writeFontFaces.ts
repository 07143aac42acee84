import type { FontUsage } from "../FontUsage.ts"
import { faceFamily } from "../names/fontFamilies.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import { faceStyleSuffix } from "../registry/registerFonts.ts"
import type { RendererContext } from "../RendererContext.ts"
import { cachedSubset } from "./cachedSubset.ts"
import type { FontResolutionRecorder } from "./FontResolutionRecorder.ts"

interface UsedFace {
  readonly family: string
  readonly font: ParsedFont
  readonly chars: Set<string>
  readonly usages: FontUsage[]
}

/**
 * The fonts of all text that was drawn, as a style element: an SVG that is shown as a picture has no other
 * fonts than those of the system. Nothing is written for a family without a face.
 */
export async function writeFontFaces(
  usages: readonly FontUsage[],
  context: RendererContext,
  recorder?: FontResolutionRecorder
): Promise<string> {
  const faces = new Map<string, UsedFace>()
  for (const usage of usages) {
    const font = findFace(usage, context)
    if (!font) {
      recorder?.record(usage, null, false, usage.chars)
      continue
    }
    // Bold and regular text may share a face, which is then written once.
    const key = `${usage.family}\0${faceStyleSuffix(font)}`
    const face = faces.get(key) ?? { family: usage.family, font, chars: new Set(), usages: [] }
    faces.set(key, face)
    for (const char of usage.chars) face.chars.add(char)
    face.usages.push(usage)
  }
  const rules: string[] = []
  for (const face of faces.values()) rules.push(await writeFace(face, context, recorder))
  const css = rules.join("")
  return css && `<style>${css}</style>`
}

/** The default font serves for one that nobody has, so that the text is as wide as it was measured. */
function findFace(usage: FontUsage, context: RendererContext): ParsedFont | null {
  const resolver = context.textPathFontResolver
  const own = resolver?.resolveFont(usage.family, null, null, context)
  const regular = own ?? resolver?.resolveFont(null, null) ?? null
  const family = own ? usage.family : regular && faceFamily(regular)
  if (!family || !(usage.bold || usage.italic)) return regular
  return resolver?.resolveVariantFont?.(family, usage.bold, usage.italic, context) ?? regular
}

async function writeFace(
  face: UsedFace,
  context: RendererContext,
  recorder?: FontResolutionRecorder
): Promise<string> {
  const { base64, missing } = await cachedSubset(face.font, face, context)
  const style = faceStyleSuffix(face.font)
  for (const usage of face.usages) {
    const isSynthetic =
      (usage.bold && !style.includes("Bold")) || (usage.italic && !style.includes("Italic"))
    const lacking = missing.filter((char) => usage.chars.has(char))
    recorder?.record(usage, face.font, isSynthetic, lacking)
  }
  if (base64 === null) return ""
  const weight = style.includes("Bold") ? "bold" : "normal"
  const slant = style.includes("Italic") ? "italic" : "normal"
  return `@font-face{font-family:"${escapeCss(face.family)}";font-weight:${weight};font-style:${slant};src:url(data:font/ttf;base64,${base64})}`
}

/** Also harmless in XML. */
function escapeCss(name: string): string {
  return name.replaceAll(
    /[^\w \-\u00a0-\ud7ff\uf900-\ufffd]/gu,
    (char) => `\\${char.codePointAt(0)!.toString(16)} `
  )
}
