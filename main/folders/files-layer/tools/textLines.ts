/** A line has its line break with it. What follows the last one is a line only if there is anything. */
export function countLines(text: string): number {
  if (text === "") return 0
  let count = 1
  const last = text.length - 1
  for (let at = text.indexOf("\n"); at !== -1 && at < last; at = text.indexOf("\n", at + 1)) count++
  return count
}

/** Where a line starts. */
export function skipLines(text: string, count: number): number {
  let start = 0
  for (let skipped = 0; skipped < count; skipped++) {
    const lineEnd = text.indexOf("\n", start)
    if (lineEnd === -1) return text.length
    start = lineEnd + 1
  }
  return start
}

/** Whole lines from a place on, as many as fit. */
export function selectLines({
  text,
  start,
  maxLines,
  maxBytes
}: {
  readonly text: string
  readonly start: number
  readonly maxLines: number
  readonly maxBytes: number
}): { readonly end: number; readonly lines: number } {
  let end = start
  let bytes = 0
  for (let lines = 0; ; lines++) {
    if (lines >= maxLines || end === text.length) return { end, lines }
    const next = skipLines(text.slice(end, end + maxBytes), 1) + end
    // The cut may have gone through the line.
    const isWhole = next === text.length || text[next - 1] === "\n"
    bytes += Buffer.byteLength(text.slice(end, next))
    if (!isWhole || bytes > maxBytes) return { end, lines }
    end = next
  }
}

/** The longest beginning that takes no more bytes, and ends with a whole character. */
export function truncateUtf8(text: string, maxBytes: number): string {
  const { read } = new TextEncoder().encodeInto(text.slice(0, maxBytes), new Uint8Array(maxBytes))
  return text.slice(0, read)
}
