/*
 * Rewrites markdown line by line so that items beginning with an emoji lose their bullets but
 * still stand on lines of their own. Fenced code passes through unchanged.
 */
import { TIME_HREF } from "./roomLinks.ts"

const EMOJI_LINE = /^(?:[\-*+] )?(\p{RGI_Emoji}) /v
const EMOJI_ITEM = /^[\-*+] (?=\p{RGI_Emoji} )/v
const TRAILING_TIME = /^(.*\S) (\d{1,2}:\d{2})(\.?)$/
const FENCE = /^ {0,3}(?:```|~~~)/
const NO_BREAK = "\u{a0}"

/** Lists that begin with an emoji each need no bullets beside them. A time at a line's end is marked. */
export function emojiLines(markdown: string): string {
  const lines = markdown.split("\n")
  const shown: string[] = []
  let isCode = false
  for (const [place, line] of lines.entries()) {
    if (FENCE.test(line)) isCode = !isCode
    if (isCode || !EMOJI_LINE.test(line)) {
      shown.push(line)
      continue
    }
    const isItem = EMOJI_ITEM.test(line)
    const before = lines[place - 1]
    // Without its bullet the first item would run on in the paragraph above it, so a blank line
    // parts them.
    if (isItem && before !== undefined && before.trim() !== "" && !EMOJI_ITEM.test(before)) {
      shown.push("")
    }
    // The bullet goes first, since the next pattern expects the emoji at the very start.
    const words = line
      .replace(EMOJI_ITEM, "")
      .replace(/^(\p{RGI_Emoji}) /v, `$1${NO_BREAK}`)
      .replace(TRAILING_TIME, `$1 [$2](<${TIME_HREF}>)$3`)
    // Two spaces at the end are a hard line break; the last item needs none.
    const isFollowed = isItem && EMOJI_ITEM.test(lines[place + 1] ?? "")
    shown.push(isFollowed ? `${words}  ` : words)
  }
  return shown.join("\n")
}
