import type { ReactNode } from "react"
import type { CustomEmojiCatalog } from "#shared/records/custom-emoji/index.ts"
import { CustomEmoji } from "./CustomEmoji.tsx"
import {
  splitTextByCustomEmojiShortcodes,
  type SplitOptions
} from "./splitTextByCustomEmojiShortcodes.ts"

export type CustomEmojiAnimationUnit =
  | { readonly type: "customEmoji"; readonly shortcode: string; readonly value: string }
  | { readonly type: "grapheme"; readonly text: string }

/** What of a text appears at a time: an emoji, or a letter as people count them. */
export function tokenizeCustomEmojiForAnimation(
  text: string,
  catalog: CustomEmojiCatalog | undefined,
  options?: SplitOptions
): readonly CustomEmojiAnimationUnit[] {
  return splitTextByCustomEmojiShortcodes(text, catalog, options).flatMap(
    (segment): readonly CustomEmojiAnimationUnit[] => {
      if (segment.type === "text") return splitTextIntoGraphemes(segment.text)
      const { type, shortcode, value } = segment
      return [{ type, shortcode, value }]
    }
  )
}

const graphemes = new Intl.Segmenter(undefined, { granularity: "grapheme" })

const splitTextIntoGraphemes = (text: string): readonly CustomEmojiAnimationUnit[] =>
  Array.from(graphemes.segment(text), ({ segment }) => ({ type: "grapheme", text: segment }))

/** A piece of a text whose letters rise into their places one after the other. */
export interface PullUpSegment {
  readonly key: string
  readonly content: ReactNode
  /** An emoji moves as a whole. */
  readonly isAtomic?: true
}

/** Nothing for a text without emojis: whoever animates it can split it alone. */
export function buildCustomEmojiPullUpSegments(
  text: string,
  emojis: CustomEmojiCatalog | undefined,
  assumeShortcodesExist = false
): readonly PullUpSegment[] | undefined {
  const units = tokenizeCustomEmojiForAnimation(text, emojis, { assumeShortcodesExist })
  if (!units.some(({ type }) => type === "customEmoji")) return undefined
  return units.map((unit, index): PullUpSegment => {
    if (unit.type === "grapheme") {
      return { key: `char-${unit.text}-at-index-${index}`, content: unit.text }
    }
    const { shortcode, value } = unit
    return {
      key: `emoji-${shortcode}-at-index-${index}`,
      content: <CustomEmoji shortcode={shortcode} value={value} size="compact" />,
      isAtomic: true
    }
  })
}
