import type { RendererRun } from "../../model/RendererText.ts"

const PERSIAN = /^fa\b/i
const PERSIAN_ZERO = 0x6f0
const LATIN_WORD_OR_DIGIT = /[a-z][\w.-]*|\d/gi

/** PowerPoint shows Persian text with Persian digits, however they were typed. Names such as "SHA256" stay. */
export function withNationalDigits({ text, properties: { language } }: RendererRun): string {
  if (!language || !PERSIAN.test(language)) return text
  return text.replaceAll(LATIN_WORD_OR_DIGIT, (found) =>
    /\d/.test(found[0]!) ? String.fromCharCode(PERSIAN_ZERO + Number(found)) : found
  )
}
