/*
 * Turns the character under a double or triple click into a range of the text, with an exclusive
 * end. Two clicks take a word segment, three or more take the paragraph between two breaks.
 */
import { PARAGRAPH_BREAK } from "#shared/records/presentations/intents/textIntents.ts"

export interface SelectedText {
  readonly start: number
  readonly end: number
}

const words = new Intl.Segmenter(undefined, { granularity: "word" })

/** What a double or triple click on a character selects. Null for a single one. */
export function textSelectionForClick(
  text: string,
  offset: number,
  clickCount: number
): SelectedText | null {
  if (clickCount < 2) return null
  if (clickCount === 2) return wordSelectionAt(text, offset)
  const at = Math.max(offset, 0)
  const end = text.indexOf(PARAGRAPH_BREAK, at)
  // Offset 0 is handled apart because lastIndexOf treats a negative position as 0 and would find a
  // break standing there. Where no break comes before, -1 + 1 gives the start of the text.
  return {
    start: at === 0 ? 0 : text.lastIndexOf(PARAGRAPH_BREAK, at - 1) + 1,
    end: end === -1 ? text.length : end
  }
}

export function wordSelectionAt(text: string, offset: number): SelectedText {
  // An offset behind the last character falls back onto it: in "ab cd" 5 becomes 4, which selects
  // 3 to 5.
  const at = Math.min(Math.max(offset, 0), text.length - 1)
  const word = text === "" ? undefined : words.segment(text).containing(at)
  return word
    ? { start: word.index, end: word.index + word.segment.length }
    : { start: text.length, end: text.length }
}
