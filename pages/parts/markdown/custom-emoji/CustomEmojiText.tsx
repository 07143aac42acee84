/*
 * Draws a plain text in segments, with emojis as pictures and the matches of a search in bold.
 * Matches are found in the whole text before it is split, so matches and segments share the same
 * offsets, and a match may run across a text and an emoji.
 */
import { Fragment, type ReactNode } from "react"
import { useCustomEmojiCatalog } from "./catalogue/useCustomEmojiCatalog.ts"
import { CustomEmoji } from "./CustomEmoji.tsx"
import type { CustomEmojiSize } from "./customEmojiBox.ts"
import {
  sliceRangeWithSearchHighlights,
  type HighlightPart,
  type MatchRange
} from "./sliceRangeWithSearchHighlights.ts"
import { splitTextByCustomEmojiShortcodes } from "./splitTextByCustomEmojiShortcodes.ts"

export interface CustomEmojiTextProps {
  readonly text: string
  /** What was searched for. */
  readonly highlightQuery?: string | undefined
  readonly size?: CustomEmojiSize | undefined
}

/** A plain text, such as a title, with the workspace's emojis as pictures. */
export function CustomEmojiText({ text, highlightQuery = "", size }: CustomEmojiTextProps) {
  const { emojis, isLoading } = useCustomEmojiCatalog()
  const found = findHighlights(text, highlightQuery.trim())
  // While the catalogue loads, shortcodes count as known, so that each gets an emoji component
  // that can hold its place.
  const segments = splitTextByCustomEmojiShortcodes(text, emojis, {
    assumeShortcodesExist: isLoading
  })
  return segments.map((segment) => {
    const { start } = segment
    if (segment.type === "text") {
      const end = start + segment.text.length
      const parts = sliceRangeWithSearchHighlights(text, start, end, found)
      return renderHighlightParts(parts, `text-${start}`)
    }
    const { shortcode, value } = segment
    // Any overlap is enough, and ends are exclusive. If `:boat:` starts at 5 it ends at 11: a
    // match from 8 to 11 highlights it, one from 11 to 13 does not.
    const isHighlighted = found.some(
      ([matchStart, matchEnd]) => matchStart < start + value.length && matchEnd > start
    )
    return (
      <CustomEmoji
        key={`emoji-${start}`}
        shortcode={shortcode}
        value={value}
        size={size}
        isHighlighted={isHighlighted}
      />
    )
  })
}

export function renderHighlightParts(
  parts: readonly HighlightPart[],
  keyPrefix: string
): ReactNode[] {
  return parts.map(({ isHighlighted, text }, index) => {
    const key = `${keyPrefix}-${index}`
    return isHighlighted ? (
      <b key={key} className="text-default">
        {text}
      </b>
    ) : (
      <Fragment key={key}>{text}</Fragment>
    )
  })
}

function findHighlights(text: string, query: string): readonly MatchRange[] {
  if (!query) return []
  // The query is escaped to be taken literally: "c++" becomes "c\+\+". Only signs that the "u"
  // flag allows to be escaped are in the list; an escaped hyphen, for one, would throw.
  const pattern = new RegExp(query.replace(/[\\^$.*+?()[\]{}|/]/g, String.raw`\$&`), "giu")
  return Array.from(text.matchAll(pattern), ({ 0: match, index }) => [index, index + match.length])
}
