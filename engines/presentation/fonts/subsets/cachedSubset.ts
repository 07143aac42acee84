import { uint8ArrayToBase64 } from "../../base64.ts"
import type { FontUsage } from "../FontUsage.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import type { RendererContext } from "../RendererContext.ts"
import { subsetFont } from "./subsetFont.ts"

export interface FontSubset {
  /** The font file in base64, null when none could be made. */
  readonly base64: string | null
  /** Characters that the font lacks. */
  readonly missing: readonly string[]
}

/** Slide after slide uses other letters, but one that is drawn again uses the same. */
const SUBSETS_PER_FACE = 8

const caches = new WeakMap<ParsedFont, Map<string, FontSubset>>()

/** A font file with the characters that were drawn. The same characters are cut out once. */
export async function cachedSubset(
  font: ParsedFont,
  usage: Pick<FontUsage, "family" | "chars">,
  context: Pick<RendererContext, "warningLogger">
): Promise<FontSubset> {
  let cache = caches.get(font)
  if (!cache) caches.set(font, (cache = new Map()))
  const key = `${usage.family}\0${[...usage.chars].toSorted().join("")}`
  const known = cache.get(key)
  if (known) {
    remember(cache, key, known)
    return known
  }
  const missing: string[] = []
  const bytes = await subsetFont(font, usage.chars, usage.family, context.warningLogger, (char) =>
    missing.push(char)
  )
  const subset = { base64: bytes && uint8ArrayToBase64(bytes), missing }
  if (subset.base64 !== null) remember(cache, key, subset)
  return subset
}

/** The one used longest ago goes first. */
function remember(cache: Map<string, FontSubset>, key: string, subset: FontSubset): void {
  cache.delete(key)
  cache.set(key, subset)
  if (cache.size > SUBSETS_PER_FACE) cache.delete(cache.keys().next().value!)
}
