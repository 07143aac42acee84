/** What a turn consists of: "neutral" is thinking, "other" what the user looks at, such as a question. */
export type TurnPartKind = "text" | "steps" | "neutral" | "other"

export type TurnTextRole = "answer" | "commentary" | "streaming"

/**
 * Whether a text of a turn answers the user or tells what the assistant is about to do. Only what comes
 * after it can say: until then it is "streaming", and not shown.
 */
export function getTurnTextRole(
  kinds: readonly TurnPartKind[],
  textIndex: number,
  text: string,
  isGenerating: boolean
): TurnTextRole {
  if (readsAsMessage(text)) return "answer"
  let next = textIndex + 1
  while (kinds[next] === "text" || kinds[next] === "neutral") next += 1
  if (kinds[next] === "steps") return "commentary"
  return kinds[next] === "other" || !isGenerating ? "answer" : "streaming"
}

/** In characters. A remark between two steps is shorter, and an answer gets there within a second. */
const LONGEST_REMARK = 160

/** Headings, lists, tables, quotes, code and formulas at the beginning of a line. */
const BLOCK = /^ {0,3}(?:#{1,6} |[-*+] |\d{1,9}[.)] |[>|]|```|~~~|\$\$)/m
const SECOND_PARAGRAPH = /\S[ \t]*\n[ \t]*\n\s*\S/

/** Whoever only remarks on the work writes a sentence or two. */
function readsAsMessage(text: string): boolean {
  const trimmed = text.trim()
  return trimmed.length > LONGEST_REMARK || BLOCK.test(trimmed) || SECOND_PARAGRAPH.test(trimmed)
}
