import type { IBuffer } from "@xterm/xterm"
import { lineToText } from "./lineToText.ts"
import { positionAt, type LinkPosition, type RowBoundary } from "./positionAt.ts"

export interface TerminalLink {
  readonly text: string
  /** Both ends belong to it. */
  readonly range: { readonly start: LinkPosition; readonly end: LinkPosition }
  /** Does nothing: a click with a key held opens links. */
  readonly activate: () => void
}

/** One program may print a line without end. */
const MAX_WRAPPED_ROWS = 40
const MIN_URL_LENGTH = "https://".length
const URL_REGEX = /\bhttps?:\/\/[^\s"'`<>{}|\\^│]+/gi
const TRAILING_PUNCTUATION = /[.,;:!?*\])]/

/** The web addresses in the line that a row belongs to, also where they are wrapped. */
export function findUrls(
  buffer: Pick<IBuffer, "getLine">,
  bufferRow: number
): readonly TerminalLink[] | undefined {
  const { text, rows } = readLine(buffer, firstRowOf(buffer, bufferRow))
  const links = [...text.matchAll(URL_REGEX)].flatMap(({ 0: match, index }): TerminalLink[] => {
    const url = withoutTrailingPunctuation(match)
    if (url.length <= MIN_URL_LENGTH) return []
    const range = {
      start: positionAt(rows, index),
      end: positionAt(rows, index + url.length - 1)
    }
    return [{ text: url, range, activate: () => {} }]
  })
  return links.length > 0 ? links : undefined
}

function firstRowOf(buffer: Pick<IBuffer, "getLine">, bufferRow: number): number {
  let row = bufferRow
  const limit = Math.max(0, bufferRow - MAX_WRAPPED_ROWS)
  while (row > limit && buffer.getLine(row)?.isWrapped) row--
  return row
}

function readLine(buffer: Pick<IBuffer, "getLine">, firstRow: number) {
  let text = ""
  const rows: RowBoundary[] = []
  for (let row = firstRow; rows.length < MAX_WRAPPED_ROWS; row++) {
    const line = buffer.getLine(row)
    if (!line) break
    const shown = lineToText(line)
    rows.push({ row, textStart: text.length, colOf: shown.colOf })
    text += shown.text
    if (!buffer.getLine(row + 1)?.isWrapped) break
  }
  return { text, rows }
}

/** A bracket that was opened in the address belongs to it. */
function withoutTrailingPunctuation(match: string): string {
  let end = match.length
  while (end > 0 && TRAILING_PUNCTUATION.test(match[end - 1]!)) end--
  const url = match.slice(0, end)
  const isOpen = url.split("(").length > url.split(")").length
  return isOpen && match[url.length] === ")" ? `${url})` : url
}
