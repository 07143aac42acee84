import type { Node } from "prosemirror-model"

/** As much of a range as lies in the document, which may have become shorter. */
export function rangeWithin(
  { content: { size } }: Node,
  from: number,
  to: number
): { readonly start: number; readonly end: number } {
  const start = Math.min(Math.max(from, 0), size)
  return { start, end: Math.min(Math.max(to, start), size) }
}
