import { isCjkCodePoint } from "../../fonts/isCjkCodePoint.ts"

/** Which of a run's fonts draws a character. */
export type FontSlot = "latin" | "eastAsian" | "complex"

export interface ScriptStretch {
  readonly text: string
  readonly isCjk: boolean
}

/** Cuts a text where Chinese, Japanese or Korean begins or ends. */
export function splitByScript(text: string): readonly ScriptStretch[] {
  return splitWhere(text, (char) => isCjkCodePoint(char.codePointAt(0)!)).map(
    ({ text, kind: isCjk }) => ({ text, isCjk })
  )
}

export interface SlotStretch {
  readonly text: string
  readonly slot: FontSlot
}

/** Cuts a text by the fonts that draw it. Blanks and signs stay with the letters before them. */
export function splitByFontSlot(text: string): readonly SlotStretch[] {
  if (ONLY_LATIN.test(text)) return [{ text, slot: "latin" }]
  let current: FontSlot | undefined
  return splitWhere(text, (char) => {
    current = letterSlot(char, current)
    return current
  }).map(({ text, kind: slot }) => ({ text, slot }))
}

const ONLY_LATIN = /^[\0-\u058f]*$/
/** A letter of Hebrew, Arabic, Thai and the like. */
export const COMPLEX =
  /[\u0590-\u109f\u1200-\u139f\u1780-\u18af\u1950-\u1aaf\ufb1d-\ufdff\ufe70-\ufeff]/
const SIGNS = /^[\p{Z}\p{P}\p{N}\p{C}\p{M}]/u

function letterSlot(char: string, before: FontSlot | undefined): FontSlot {
  if (isCjkCodePoint(char.codePointAt(0)!)) return "eastAsian"
  if (COMPLEX.test(char)) return "complex"
  return before === "complex" && SIGNS.test(char) ? "complex" : "latin"
}

function splitWhere<Kind>(text: string, kindOf: (char: string) => Kind) {
  const stretches: { readonly text: string; readonly kind: Kind }[] = []
  let start = 0
  let at = 0
  let current: Kind | undefined
  for (const char of text) {
    const kind = kindOf(char)
    if (at > start && kind !== current) {
      stretches.push({ text: text.slice(start, at), kind: current! })
      start = at
    }
    current = kind
    at += char.length
  }
  if (at > start) stretches.push({ text: text.slice(start), kind: current! })
  return stretches
}
