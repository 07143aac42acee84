/**
 * One emoji as people see it: a family, a flag or a key whole, with its skin tone. Signs such as "☎" are letters of
 * their font, unless a selector behind them asks for the picture.
 */
const EMOJI =
  /(?:\p{RI}{2}|[\d#*]\ufe0f\u20e3|\p{ExtPict}(?:\p{EMod}|\ufe0f|(?=\u200d\p{ExtPict}))|\p{EPres}(?!\ufe0e)[\u{e0020}-\u{e007f}]{0,8})(?:\u200d\p{ExtPict}(?:\p{EMod}|\ufe0f)?){0,4}/gu
/** Nearly all texts have none, and this finds out faster. */
const MAY_BE_EMOJI = /[\ufe0f\u231a-\u2b55\ud83c-\ud83e]/

/** Of the font in which PowerPoint draws them, as a share of the font size. */
export const EMOJI_WIDTH = 1.37

/** Only fonts of the system have them in colour. Fonts that slides are drawn with may have some in black. */
export const EMOJI_FAMILIES = ["Segoe UI Emoji", "Apple Color Emoji", "Noto Color Emoji"]

/** None has more characters. */
const LONGEST = 40

export interface EmojiStretch {
  readonly text: string
  readonly isEmoji: boolean
}

export function hasEmoji(text: string): boolean {
  return MAY_BE_EMOJI.test(text) && text.search(EMOJI) >= 0
}

/** Each emoji alone, and what stands between them. */
export function cutAtEmoji(text: string): readonly EmojiStretch[] {
  if (!MAY_BE_EMOJI.test(text)) return [{ text, isEmoji: false }]
  const stretches: EmojiStretch[] = []
  let end = 0
  for (const { 0: emoji, index } of text.matchAll(EMOJI)) {
    if (index > end) stretches.push({ text: text.slice(end, index), isEmoji: false })
    stretches.push({ text: emoji, isEmoji: true })
    end = index + emoji.length
  }
  if (end < text.length) stretches.push({ text: text.slice(end), isEmoji: false })
  return stretches
}

/** Whether a line that ends there would tear an emoji. */
export function isInsideEmoji(text: string, at: number): boolean {
  for (const { 0: emoji, index } of text.slice(0, at + LONGEST).matchAll(EMOJI)) {
    if (index + emoji.length > at) return index < at
  }
  return false
}

/** As `Array.from`, but with each emoji whole. */
export function splitCharacters(text: string): readonly string[] {
  if (!MAY_BE_EMOJI.test(text)) return Array.from(text)
  return cutAtEmoji(text).flatMap(({ text, isEmoji }) => (isEmoji ? [text] : Array.from(text)))
}
