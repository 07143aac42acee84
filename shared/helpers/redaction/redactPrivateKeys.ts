import { REDACTED } from "./secretValues.ts"

const PRIVATE_KEY_BEGIN = /-{4,5} ?BEGIN (?:[A-Z\d]+ ){0,4}PRIVATE KEY(?: BLOCK)? ?-{4,5}/g
const PRIVATE_KEY_END = /-{4,5} ?END (?:[A-Z\d]+ ){0,4}PRIVATE KEY(?: BLOCK)? ?-{4,5}/g

/** How far behind the begin marker the end marker counts; an RSA key of 16384 bits fits. */
const KEY_BLOCK_LIMIT = 16_384

const LINE_BREAK = String.raw`(?:\r?\n|\\+r\\+n|\\+n)`
const KEY_HEADER = String.raw`(?:Charset|Comment|DEK-Info|Hash|Proc-Type|Version): [^\r\n\\]*`
const KEY_TEXT = String.raw`[A-Za-z\d+/=]`

/** A line that is nothing but key, or a long piece of key before whatever cut it off. */
const KEY_LINE = new RegExp(
  [
    String.raw`${LINE_BREAK}[ \t]*(?:${KEY_HEADER}|${KEY_TEXT}*)(?=${LINE_BREAK}|["'\\]|$)`,
    String.raw`(?:${LINE_BREAK}|[ \t])?[ \t]*${KEY_TEXT}{16,}`
  ].join("|"),
  "y"
)

/** Replaces whole key blocks, also those that were cut off before their end marker. */
export function redactPrivateKeys(text: string): string {
  let scrubbed = ""
  let copied = 0
  // The end markers are walked through once for all blocks, however many blocks have none.
  const ends = text.matchAll(PRIVATE_KEY_END)
  let end = ends.next()
  for (const begin of text.matchAll(PRIVATE_KEY_BEGIN)) {
    if (begin.index < copied) continue
    const bodyStart = begin.index + begin[0].length
    while (!end.done && end.value.index < bodyStart) end = ends.next()
    const blockEnd = end.done ? Infinity : end.value.index + end.value[0].length
    scrubbed += text.slice(copied, begin.index) + REDACTED
    copied = blockEnd - bodyStart <= KEY_BLOCK_LIMIT ? blockEnd : keyBodyEnd(text, bodyStart)
  }
  return scrubbed + text.slice(copied)
}

function keyBodyEnd(text: string, bodyStart: number): number {
  KEY_LINE.lastIndex = bodyStart
  let end = bodyStart
  while (KEY_LINE.test(text)) end = KEY_LINE.lastIndex
  return end
}
