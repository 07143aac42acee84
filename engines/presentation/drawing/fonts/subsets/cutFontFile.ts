import { parseFontBufferCached, tryLoadOpentype } from "../files/fontParser.ts"
import { faceFamily } from "../names/fontFamilies.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import { subsetFont } from "./subsetFont.ts"

/** Which face of a collection is wanted. */
export interface WantedFace {
  /** Two letters at the end of the family's name, such as "KR": Chinese characters differ by region. */
  readonly region?: string | undefined
  readonly isBold?: boolean
}

/** One face of a font file with the given characters only, as far as it has them; null when it has none. */
export async function cutFontFile(
  data: ArrayBuffer | Uint8Array,
  characters: Iterable<string>,
  { region, isBold = false }: WantedFace = {}
): Promise<ParsedFont | null> {
  const parser = await tryLoadOpentype()
  const weight = isBold ? 700 : 400
  const font = parser && chooseFace(parseFontBufferCached(parser, data), weight, region)
  const file = font && (await subsetFont(font, characters, "", null, () => undefined, weight))
  return (file && parser.parse(file)[0]) ?? null
}

function chooseFace(
  faces: readonly ParsedFont[],
  wantedWeight: number,
  region: string | undefined
): ParsedFont | undefined {
  const ofRegion = region ? faces.filter((face) => faceFamily(face)?.endsWith(` ${region}`)) : []
  const distance = ({ weight }: ParsedFont) => Math.abs(weight - wantedWeight)
  // The first of several that come equally close.
  return (ofRegion.length > 0 ? ofRegion : faces).reduce<ParsedFont | undefined>(
    (best, face) => (best && distance(best) <= distance(face) ? best : face),
    undefined
  )
}
