import { isProtectedLine, updateBlockState, type MarkdownBlockState } from "./blockState.ts"

/** "removed": only the compared version has it. */
export type ChangeType = "added" | "removed"

/**
 * What stands around a marked line until the editor has read it. Characters that no text uses tell the marks,
 * and the brackets beside them let `_emphasis_` begin and end there.
 */
export const MARKERS: Readonly<
  Record<ChangeType, { readonly open: string; readonly close: string }>
> = {
  added: { open: "\uE000⸢", close: "⸣\uE000" },
  removed: { open: "\uE001⸢", close: "⸣\uE001" }
}

function escapeMarkers(text: string): string {
  return text.replace(/[\uE000\uE001]/g, "")
}

/** Signs of quotes, lists, tasks and headings, which only count at the start of a line. */
const blockPrefixPattern =
  /^\s*(?:(?:>\s?|(?:[-+*]|\d{1,9}[.)]|#{1,6})(?:\s+|$)(?:\[[ xX]\](?:\s+|$))?)\s*)+/

/** Rules, lines below a heading, definitions of links and comments. */
const structuralPattern = /^\s{0,3}(?:(?:[-*_]\s*){3,}|=+\s*|-+\s*|\[[^\]]+\]:\s*\S.*|<!--.*)$/

/** One changed line, with its markers where it can have some. */
export function wrapLine(rawLine: string, type: ChangeType): string {
  const newline = rawLine.endsWith("\n") ? "\n" : ""
  const content = rawLine.slice(0, rawLine.length - newline.length).replace(/\r$/, "")
  const unmarked = type === "added" ? rawLine : ""
  if (!content.trim()) return rawLine
  if (structuralPattern.test(content)) return unmarked
  const prefix = blockPrefixPattern.exec(content)?.[0] ?? ""
  const text = escapeMarkers(content.slice(prefix.length))
  const { open, close } = MARKERS[type]
  return text ? prefix + open + text + close + newline : unmarked
}

/** Code, formulas, tables and HTML stay as they are now: what was removed from them is not shown. */
function processChangedLine(
  rawLine: string,
  prevState: MarkdownBlockState,
  nextState: MarkdownBlockState,
  type: ChangeType
): string {
  if (!isProtectedLine(prevState, nextState)) return wrapLine(rawLine, type)
  return type === "added" ? rawLine : ""
}

export function processChangedChunk(
  value: string,
  type: ChangeType,
  fenceState: MarkdownBlockState
): { readonly text: string; readonly fenceState: MarkdownBlockState } {
  let state = fenceState
  let text = ""
  for (const line of splitLines(value)) {
    const next = updateBlockState(state, line.replace(/\n$/, ""))
    text += processChangedLine(line, state, next, type)
    state = next
  }
  // What is gone decides nothing about what follows.
  return { text, fenceState: type === "added" ? state : fenceState }
}

/** Each with its "\n". */
export function splitLines(text: string): string[] {
  return text.match(/[^\n]*\n|[^\n]+$/g) ?? []
}
