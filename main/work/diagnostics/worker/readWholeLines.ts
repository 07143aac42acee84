import { parseJson } from "#shared/helpers/values/parseJson.ts"

/** Pictures stand in such lines. What people write is shorter. */
const MAX_LINE_BYTES = 1_000_000

const LINE_END = 10

/**
 * The text of a log, many lines at a time. What stands behind the last line's end is still being written,
 * and may be the half of a secret that nobody would recognize.
 */
export async function* readWholeLines(
  chunks: AsyncIterable<Uint8Array> | Iterable<Uint8Array>,
  leaveOut: (what: string) => void
): AsyncGenerator<string> {
  let begun: Uint8Array[] = []
  let begunBytes = 0
  let longLines = 0
  let isInLongLine = false
  for await (const chunk of chunks) {
    let start = 0
    if (isInLongLine) {
      const end = chunk.indexOf(LINE_END)
      if (end === -1) continue
      isInLongLine = false
      start = end + 1
    }
    const end = chunk.lastIndexOf(LINE_END) + 1
    if (end > start) {
      yield toText([...begun, chunk.subarray(start, end)])
      begun = []
      begunBytes = 0
    }
    const rest = chunk.subarray(Math.max(start, end))
    begun.push(rest)
    begunBytes += rest.length
    if (begunBytes <= MAX_LINE_BYTES) continue
    yield "[A long line is left out]\n"
    longLines++
    isInLongLine = true
    begun = []
    begunBytes = 0
  }
  if (longLines > 0) leaveOut(`Lines of more than ${MAX_LINE_BYTES} bytes are left out`)
  if (begunBytes === 0) return
  const last = toText(begun)
  // A file of JSON needs no line end to be whole.
  if (typeof parseJson(last) === "object") yield `${last}\n`
  else leaveOut("The last line has no end and is left out")
}

/** Zeros would hide a secret, such as those between the letters of a text in UTF-16. */
function toText(parts: readonly Uint8Array[]): string {
  return Buffer.concat(parts).toString().replaceAll("\0", "")
}
