/** What somebody has typed to mention somebody. */
export interface CaretMention {
  /** Behind the "@". */
  readonly query: string
  /** The "@" and the query. */
  readonly range: Range
}

/** A name can have several words, but nobody searches with a whole sentence. */
const MENTION = /(?:^|[\s(])@([^\s@](?:[^@\n]{0,39}[^\s@])?|)$/u

/** Null where the text doesn't end in a mention. An address of mail is none. */
export const mentionQueryOf = (before: string): string | null => MENTION.exec(before)?.[1] ?? null

/** Null unless the caret, and no selection, stands behind one in the editor. */
export function mentionAtCaret(root: Node): CaretMention | null {
  const selection = root.ownerDocument?.getSelection()
  const node = selection?.anchorNode
  if (!selection?.isCollapsed || !(node instanceof Text) || !root.contains(node)) return null
  const end = selection.anchorOffset
  const query = mentionQueryOf(node.data.slice(0, end))
  if (query === null) return null
  const range = new Range()
  range.setStart(node, end - query.length - 1)
  range.setEnd(node, end)
  return { query, range }
}

export const isSamePlace = (one: Range | null, other: Range): boolean =>
  one !== null &&
  one.startContainer === other.startContainer &&
  one.startOffset === other.startOffset
