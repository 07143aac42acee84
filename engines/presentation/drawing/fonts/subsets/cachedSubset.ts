import { uint8ArrayToBase64 } from "../../../base/base64.ts"
import type { FontUsage } from "../FontUsage.ts"
import { isCjkCodePoint } from "../isCjkCodePoint.ts"
import type { ParsedFont } from "../ParsedFont.ts"
import type { RendererContext } from "../RendererContext.ts"
import { subsetFont } from "./subsetFont.ts"

export interface FontSubset {
  /** The font file in base64, null when none could be made. */
  readonly base64: string | null
  /** Characters that the font lacks. */
  readonly missing: readonly string[]
}

interface KeptSubset {
  readonly chars: ReadonlySet<string>
  readonly subset: FontSubset
}

const SUBSETS_PER_FACE = 8
/** More than any alphabet with its signs. */
const MOST_SHARED_LETTERS = 300

const caches = new WeakMap<ParsedFont, Map<string, KeptSubset>>()

/**
 * A font file with the characters that were drawn. Slides in an alphabet share one: it also has the letters of
 * the slides before, so that after a few slides none is missing. A slide that is drawn again gets the same.
 */
export async function cachedSubset(
  font: ParsedFont,
  { family, chars }: Pick<FontUsage, "family" | "chars">,
  { warningLogger }: Pick<RendererContext, "warningLogger">
): Promise<FontSubset> {
  let cache = caches.get(font)
  if (!cache) caches.set(font, (cache = new Map()))
  const isShared = canShare(font, chars)
  const key = isShared ? family : `${family}\0${[...chars].toSorted().join("")}`
  const known = cache.get(key)
  if (known && isWithin(chars, known.chars)) {
    remember(cache, key, known)
    return known.subset
  }
  const all = new Set([...(known?.chars ?? []), ...chars])
  const wanted = all.size <= MOST_SHARED_LETTERS ? all : chars
  const missing: string[] = []
  const bytes = await subsetFont(font, wanted, family, warningLogger, (char) => missing.push(char))
  const subset = { base64: bytes && uint8ArrayToBase64(bytes), missing }
  if (subset.base64 !== null) remember(cache, key, { chars: wanted, subset })
  return subset
}

/** Of Chinese, Japanese and Korean characters each slide has others, and their outlines are large. */
function canShare(font: ParsedFont, chars: ReadonlySet<string>): boolean {
  for (const char of chars) {
    if (isCjkCodePoint(char.codePointAt(0)!) || font.glyphIndex(char) === 0) return false
  }
  return true
}

function isWithin(chars: ReadonlySet<string>, others: ReadonlySet<string>): boolean {
  for (const char of chars) if (!others.has(char)) return false
  return true
}

/** The one used longest ago goes first. */
function remember(cache: Map<string, KeptSubset>, key: string, subset: KeptSubset): void {
  cache.delete(key)
  cache.set(key, subset)
  if (cache.size > SUBSETS_PER_FACE) cache.delete(cache.keys().next().value!)
}
