import { isCjkCodePoint } from "../../fonts/isCjkCodePoint.ts"

// No line begins with these …
const NEVER_FIRST = new Set(
  "!%),.:;?]}¢°·’”†‡•‥…‰′″℃、。〃々〉》」』】〕〗〙〛〜ぁぃぅぇぉっゃゅょゎゕゖ゛゜ゝゞ゠ァィゥェォッャュョヮヵヶ・ーヽヾ！％），．：；？］｝～｡｣､･"
)
// … and none ends with these.
const NEVER_LAST = new Set("$([{£¥‘“〈《「『【〔〖〘〚〝＄（［｛｢￡￥")
const LETTER = /[\p{L}\p{N}]/u
/** Their words stand without blanks between them. */
const WITHOUT_BLANKS = /[\u0e00-\u0eff\u1000-\u109f\u1780-\u17ff]/
const BLANK = /[ \u1680\u2000-\u2006\u2008-\u200b\u3000\u205f]/

export function isBlank(char: string): boolean {
  return char === " " || (char >= "\u1680" && BLANK.test(char))
}

/** For each place in the text whether a line may begin there: 1 if so. */
export function findBreaks(text: string): Uint8Array {
  const breaks = new Uint8Array(text.length + 1)
  let before = ""
  let beforeThat = ""
  let at = 0
  for (const char of text) {
    if (before !== "" && canBreak(beforeThat, before, char)) breaks[at] = 1
    beforeThat = before
    before = char
    at += char.length
  }
  if (WITHOUT_BLANKS.test(text)) addWordBreaks(text, breaks)
  return breaks
}

function canBreak(beforeThat: string, before: string, char: string): boolean {
  if (isControl(char) || isControl(before)) return true
  if (isBlank(char)) return false
  if (isBlank(before)) return true
  if (before === "-" || before === "/") return LETTER.test(beforeThat) && LETTER.test(char)
  if (before === "–" || before === "—") return char !== before && !NEVER_FIRST.has(char)
  if (char < "\u1100" && before < "\u1100") return false
  if (char === "?" && isHangul(before)) return true
  if (NEVER_FIRST.has(char) || NEVER_LAST.has(before)) return false
  return isIdeographic(before) || isIdeographic(char)
}

/** Tabs and line breaks. */
function isControl(char: string): boolean {
  return char === "\t" || char === "\n" || char === "\v"
}

/** PowerPoint lets a Korean question end on a line of its own. */
function isHangul(char: string): boolean {
  return char >= "\uac00" && char <= "\ud7a3"
}

function isIdeographic(char: string): boolean {
  return isCjkCodePoint(char.codePointAt(0)!)
}

/** Thai, Lao, Burmese and Khmer: only a dictionary knows where their words end. */
function addWordBreaks(text: string, breaks: Uint8Array): void {
  for (const stretch of text.matchAll(/[\u0e00-\u0eff\u1000-\u109f\u1780-\u17ff]+/g)) {
    for (const { index } of new Intl.Segmenter("th", { granularity: "word" }).segment(stretch[0])) {
      if (index > 0) breaks[stretch.index + index] = 1
    }
  }
}
