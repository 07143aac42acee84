/*
 * Cuts a text into plain pieces and custom emojis, in the order in which they stand. The `start`
 * of a segment is its offset in the whole text, so callers can line segments up with ranges found
 * in that text.
 */
import {
  findCustomEmojiShortcodes,
  type CustomEmojiCatalog
} from "#shared/records/custom-emoji/index.ts"

export interface SplitOptions {
  /** Takes every well-formed shortcode for an emoji, such as before the catalogue is there. */
  readonly assumeShortcodesExist?: boolean
}

export type CustomEmojiTextSegment =
  | { readonly type: "text"; readonly text: string; readonly start: number }
  | {
      readonly type: "customEmoji"
      readonly shortcode: string
      /** As it stands in the text. */
      readonly value: string
      readonly start: number
    }

export function splitTextByCustomEmojiShortcodes(
  text: string,
  catalog: CustomEmojiCatalog | undefined,
  { assumeShortcodesExist = false }: SplitOptions = {}
): readonly CustomEmojiTextSegment[] {
  const segments: CustomEmojiTextSegment[] = []
  let end = 0
  const addText = (until: number) => {
    if (until > end) segments.push({ type: "text", text: text.slice(end, until), start: end })
  }
  for (const match of findCustomEmojiShortcodes(text)) {
    const { shortcode, value, start } = match
    // A skipped match leaves `end` where it was, so its characters go into the next text segment.
    // `Object.hasOwn` keeps a shortcode such as `constructor` from matching a property that each
    // object inherits.
    if (!assumeShortcodesExist && !(catalog && Object.hasOwn(catalog, shortcode))) continue
    addText(start)
    segments.push({ type: "customEmoji", shortcode, value, start })
    end = match.end
  }
  addText(text.length)
  return segments
}
