import { TextStyle } from "./TextStyle.ts"

/** Widths of the characters from space to tilde in a plain sans-serif face, in hundredths of its size. */
const latin = [
  28, 28, 36, 56, 56, 89, 67, 19, 33, 33, 39, 58, 28, 33, 28, 28, 56, 56, 56, 56, 56, 56, 56, 56,
  56, 56, 28, 28, 58, 58, 58, 56, 102, 67, 67, 72, 72, 67, 61, 78, 72, 28, 50, 67, 56, 83, 72, 78,
  67, 78, 72, 67, 61, 72, 67, 94, 67, 67, 61, 28, 28, 28, 47, 56, 33, 56, 56, 50, 56, 56, 28, 56,
  56, 22, 22, 50, 22, 83, 56, 56, 56, 56, 33, 50, 28, 56, 50, 72, 50, 50, 50, 33, 26, 33, 58
]

const marks = /^\p{M}$/u
const wide =
  /^[\u1100-\u115f\u2e80-\u303e\u3041-\u33ff\u3400-\u4dbf\u4e00-\u9fff\ua000-\ua4cf\uac00-\ud7a3\uf900-\ufaff\ufe30-\ufe4f\uff00-\uff60\uffe0-\uffe6]$|^[\u{1f000}-\u{1faff}\u{20000}-\u{3fffd}]$/u
/** Connected letters are narrower than letters that stand alone. */
const joined = /^[\u0600-\u06ff\u0750-\u077f\ufb50-\ufdff\ufe70-\ufefc]$/

/** How wide a text is about, in parts of its font size. */
export function estimateWidth(text: string, style: number): number {
  let width = 0
  for (const character of text) width += estimateCharacter(character, (style & TextStyle.mono) > 0)
  return style & TextStyle.bold ? width * 1.06 : width
}

function estimateCharacter(character: string, isMono: boolean): number {
  const code = character.codePointAt(0)!
  if (code >= 32 && code < 127) return isMono ? 0.6 : latin[code - 32]! / 100
  if (code < 32 || code === 0x200b || code === 0x200d || code === 0xfe0f) return 0
  if (wide.test(character)) return 1
  if (marks.test(character)) return 0
  return isMono ? 0.6 : joined.test(character) ? 0.48 : 0.58
}
