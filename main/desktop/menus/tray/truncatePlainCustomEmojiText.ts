import { findCustomEmojiShortcodes } from "#shared/records/custom-emoji/index.ts"

const ELLIPSIS = "…"
const graphemes = new Intl.Segmenter(undefined, { granularity: "grapheme" })

/**
 * At most `maxLength` UTF-16 units of a text. What a reader takes for one character stays whole, and
 * so does the name of a workspace's own emoji, such as ":our-logo:".
 */
export function truncatePlainCustomEmojiText(text: string, maxLength: number): string {
  const trimmed = text.trim()
  if (trimmed.length <= maxLength) return trimmed
  const limit = maxLength - ELLIPSIS.length
  const straddling = findCustomEmojiShortcodes(trimmed).find(
    ({ start, end }) => start > 0 && start < limit && end > limit
  )
  const cut = floorToGraphemeBoundary(trimmed, straddling?.start ?? limit)
  return trimmed.slice(0, cut).trimEnd() + ELLIPSIS
}

function floorToGraphemeBoundary(text: string, index: number): number {
  return graphemes.segment(text).containing(index)?.index ?? index
}
