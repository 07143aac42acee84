import { parseFontBufferCached, tryLoadOpentype } from "../files/fontParser.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import { subsetFont } from "./subsetFont.ts"

/** A font file's first face with the given characters only, as far as it has them; null when it has none. */
export async function cutFontFile(
  data: ArrayBuffer | Uint8Array,
  characters: Iterable<string>
): Promise<ParsedFont | null> {
  const parser = await tryLoadOpentype()
  const font = parser && parseFontBufferCached(parser, data)[0]
  const file = font && (await subsetFont(font, characters, "", null, () => undefined))
  return (file && parser.parse(file)[0]) ?? null
}
