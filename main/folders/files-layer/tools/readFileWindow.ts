/*
 * Cuts a window of whole lines out of a file's text, bounded by the caller's limit and by
 * MAX_READ_BYTES, and reports where to read on. If the first line alone is too big, it gives the
 * beginning of that line with a note instead of nothing.
 */
import { ToolRefusalError } from "../calls/toolErrors.ts"
import { pastEndMessage } from "./pastEndMessage.ts"
import { countLines, selectLines, skipLines, truncateUtf8 } from "./textLines.ts"

/** The most bytes of content that one window gives: what the assistant takes in at once. */
export const MAX_READ_BYTES = 65_536

/** Some lines of a file, or of a directory's listing. */
export interface ReadWindow {
  readonly path: string
  readonly content: string
  /** On disk; of a directory, its whole listing. */
  readonly file_size_bytes: number
  /**
   * Counts the content as UTF-8, so for a file in another encoding it can differ from
   * file_size_bytes even when everything was returned.
   */
  readonly returned_bytes: number
  /** From 0. */
  readonly offset: number
  readonly lines_read: number
  /**
   * Also true when the last line was cut, although next_offset is then null.
   */
  readonly was_truncated: boolean
  readonly total_lines: number
  /** Where to read on. */
  readonly next_offset: number | null
  readonly note?: string
}

export function readFileWindow({
  content: text,
  fileSizeBytes,
  limit,
  offset,
  path
}: {
  readonly content: string
  readonly fileSizeBytes: number
  readonly limit?: number | undefined
  readonly offset: number
  readonly path: string
}): ReadWindow {
  const totalLines = countLines(text)
  // An empty file can still be read at offset 0.
  if (offset > 0 && offset >= totalLines) {
    throw new ToolRefusalError(pastEndMessage({ kind: "file", lines: totalLines, offset }))
  }
  const start = skipLines(text, offset)
  const maxLines = limit ?? Number.POSITIVE_INFINITY
  const selected = selectLines({ text, start, maxLines, maxBytes: MAX_READ_BYTES })
  // No line fitted although text is left and lines were asked for, so the line at the offset
  // exceeds the byte limit. A limit of 0 is no cut.
  const isCut = selected.lines === 0 && start < text.length && maxLines > 0
  const content = isCut
    ? truncateUtf8(text.slice(start), MAX_READ_BYTES)
    : text.slice(start, selected.end)
  // A cut line counts as read. Otherwise next_offset would equal offset, and a caller reading on
  // would get the same piece for ever.
  const linesRead = isCut ? 1 : selected.lines
  const next = offset + linesRead
  const returnedBytes = Buffer.byteLength(content)
  return {
    path,
    content,
    file_size_bytes: fileSizeBytes,
    returned_bytes: returnedBytes,
    offset,
    lines_read: linesRead,
    was_truncated: next < totalLines || isCut,
    total_lines: totalLines,
    next_offset: next < totalLines ? next : null,
    ...(isCut && {
      note: cutLineNote({
        offset,
        lineBytes: Buffer.byteLength(text.slice(start, start + skipLines(text.slice(start), 1))),
        returnedBytes
      })
    })
  }
}

function cutLineNote({
  offset,
  lineBytes,
  returnedBytes
}: {
  readonly offset: number
  readonly lineBytes: number
  readonly returnedBytes: number
}): string {
  return `The line at offset ${offset} is ${lineBytes} bytes, more than the ${MAX_READ_BYTES} bytes read_file returns at once: content holds only its first ${returnedBytes} bytes, and read_file cannot return the rest of that line. Do not write this content back as the file. To read, copy or change the whole line, use a shell command instead (for example jq, head -c, tail -c or cp).`
}
