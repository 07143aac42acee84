/** In character cells. */
export const CAPITAL_WIDTH = 1.25
const WIDE_WIDTH = 2

const printableAscii = /^[ -~]*$/
const wide =
  /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\p{Emoji_Presentation}\uFF01-\uFF60]/u
const capital = /\p{Lu}/u

/** About how much room a text takes, without laying it out. */
export function textWidth(text: string): number {
  if (printableAscii.test(text)) {
    const capitals = text.length - text.replace(/[A-Z]+/g, "").length
    return text.length + capitals * (CAPITAL_WIDTH - 1)
  }
  let width = 0
  for (const character of text) {
    width += wide.test(character) ? WIDE_WIDTH : capital.test(character) ? CAPITAL_WIDTH : 1
  }
  return width
}
