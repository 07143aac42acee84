import { warn } from "../host.ts"
import { writeNode } from "../svg/writeNode.ts"
import type { ConversionOptions } from "./ConversionOptions.ts"
import { replayToSvgContext } from "./replayToSvgContext.ts"

/**
 * The picture as an SVG document that begins with "<svg" and loads nothing from outside, or null. Damaged
 * pictures give what could be read of them.
 */
export async function convertMetafileToSvg(
  bytes: Uint8Array,
  options: ConversionOptions = {}
): Promise<string | null> {
  try {
    const context = await replayToSvgContext(bytes, options)
    if (!context) {
      warn("The data is no metafile, or one without a size.")
      return null
    }
    const parts: string[] = []
    writeNode(await context.toTree(), parts)
    return parts.join("")
  } catch (error) {
    warn("Conversion failed:", error instanceof Error ? error.message : error)
    return null
  }
}
