import type { MetafileConversion } from "../../base/MetafileConversionStore.ts"
import type { RendererContext } from "../fonts/RendererContext.ts"
import { isMetafile, MAX_BASE64_LENGTH } from "./resolveMetafileImageSource.ts"

type Convert = (imageData: string) => Promise<MetafileConversion>

/**
 * Converts the metafile pictures of adapted slides, each once. Drawing doesn't wait, so this must be done
 * before. The converter is large and loaded only when there is something to convert.
 */
export async function prepareMetafiles(
  slides: unknown,
  { metafileConversions }: Pick<RendererContext, "metafileConversions">,
  loadConverter: () => Promise<Convert> = importConverter
): Promise<void> {
  const pictures = new Set<string>()
  collectMetafileParts(slides, new Set(), (imageData) => {
    if (imageData.length > MAX_BASE64_LENGTH || metafileConversions.has(imageData)) return
    pictures.add(imageData)
  })
  if (pictures.size === 0) return
  let convert: Convert
  try {
    convert = await loadConverter()
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error)
    const message = `emf-converter failed to load: ${reason}`
    for (const picture of pictures) {
      metafileConversions.set(picture, { ok: false, reason: "conversion-failed", message })
    }
    return
  }
  for (const picture of pictures) metafileConversions.set(picture, await convert(picture))
}

async function importConverter(): Promise<Convert> {
  const { convertMetafileToSvgData } = await import("./convertMetafileToSvgData.ts")
  return convertMetafileToSvgData
}

/** Finds metafile pictures wherever they are in a tree of records and lists, in the tree's order. */
export function collectMetafileParts(
  value: unknown,
  visited: Set<object>,
  onPart: (imageData: string, mimeType: "image/emf" | "image/wmf") => void
): void {
  const waiting = [value]
  while (waiting.length > 0) {
    const next = waiting.pop()
    if (typeof next !== "object" || next === null || visited.has(next)) continue
    visited.add(next)
    if ("imageData" in next && "mimeType" in next) {
      const { imageData, mimeType } = next
      if (typeof imageData === "string" && typeof mimeType === "string" && isMetafile(mimeType)) {
        onPart(imageData, mimeType)
      }
    }
    // Texts are most of a slide's records and have no pictures.
    const text = "textBody" in next ? next.textBody : null
    const items: readonly unknown[] = Array.isArray(next) ? next : Object.values(next)
    for (let index = items.length - 1; index >= 0; index--) {
      const item = items[index]
      if (typeof item === "object" && item !== text) waiting.push(item)
    }
  }
}
