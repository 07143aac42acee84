import { cutAtEmoji, hasEmoji } from "../../fonts/emoji.ts"
import { isCjkCodePoint } from "../../fonts/isCjkCodePoint.ts"

/** Which of a run's fonts draws a character; emoji have that of the system. */
export type FontSlot = "latin" | "eastAsian" | "complex" | "emoji"

export interface SlotStretch {
  readonly text: string
  readonly slot: FontSlot
}

const ONLY_LATIN = /^[\0-\u058f]*$/
/** Letters of Hebrew, Arabic, Thai and the like. */
const COMPLEX = /[\u0590-\u109f\u1200-\u139f\u1780-\u18af\u1950-\u1aaf\ufb1d-\ufdff\ufe70-\ufeff]/
const SIGNS = /^[\p{Z}\p{P}\p{N}\p{C}\p{M}]/u

/** Cuts a text by the fonts that draw it. Each emoji stands alone. */
export function splitByScript(text: string): readonly SlotStretch[] {
  if (text === "") return []
  if (ONLY_LATIN.test(text)) return [{ text, slot: "latin" }]
  if (!hasEmoji(text)) return splitLetters(text)
  return cutAtEmoji(text).flatMap(({ text, isEmoji }) =>
    isEmoji ? [{ text, slot: "emoji" }] : splitLetters(text)
  )
}

function splitLetters(text: string): readonly SlotStretch[] {
  const stretches: SlotStretch[] = []
  let slot: FontSlot | undefined
  let start = 0
  let at = 0
  for (const char of text) {
    const next = fontSlot(char, slot)
    if (slot && next !== slot) {
      stretches.push({ text: text.slice(start, at), slot })
      start = at
    }
    slot = next
    at += char.length
  }
  return slot ? [...stretches, { text: text.slice(start), slot }] : stretches
}

/** Blanks have the font of the letter before them; behind Hebrew, Arabic and the like all signs have. */
export function fontSlot(char: string, before?: FontSlot): FontSlot {
  if (isCjkCodePoint(char.codePointAt(0)!)) return "eastAsian"
  if (COMPLEX.test(char)) return "complex"
  const followsLetter = before === "complex" ? SIGNS.test(char) : char === " "
  return followsLetter && before ? before : "latin"
}
