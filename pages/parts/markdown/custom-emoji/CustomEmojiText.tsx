import { Fragment, type ReactNode } from "react"
import { useCustomEmojiCatalog } from "./catalogue/useCustomEmojiCatalog.ts"
import { CustomEmoji } from "./CustomEmoji.tsx"
import type { CustomEmojiSize } from "./customEmojiBox.ts"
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
  const segments = splitTextByCustomEmojiShortcodes(text, emojis, {
    assumeShortcodesExist: isLoading
  })
  return segments.map((segment) => {
    const { start } = segment
    if (segment.type === "text") {
      const parts = getHighlightParts(segment.text, start, found)
      return renderHighlightParts(parts, `text-${start}`)
    }
    const { shortcode, value } = segment
    const isHighlighted = found.some(
      (range) => range.start < start + value.length && range.end > start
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

interface HighlightPart {
  readonly isHighlighted: boolean
  readonly text: string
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

interface TextRange {
  readonly start: number
  readonly end: number
}

function findHighlights(text: string, query: string): readonly TextRange[] {
  if (!query) return []
  const pattern = new RegExp(query.replace(/[\\^$.*+?()[\]{}|/]/g, String.raw`\$&`), "giu")
  return Array.from(text.matchAll(pattern), ({ 0: match, index }) => ({
    start: index,
    end: index + match.length
  }))
}

/** `start` is the place of the segment in the text in which the ranges were found. */
function getHighlightParts(
  segment: string,
  start: number,
  ranges: readonly TextRange[]
): readonly HighlightPart[] {
  const parts: HighlightPart[] = []
  let done = 0
  const addUntil = (end: number, isHighlighted: boolean) => {
    if (end > done) parts.push({ isHighlighted, text: segment.slice(done, end) })
    done = Math.max(done, end)
  }
  for (const range of ranges) {
    addUntil(Math.min(range.start - start, segment.length), false)
    addUntil(Math.min(range.end - start, segment.length), true)
  }
  addUntil(segment.length, false)
  return parts
}
