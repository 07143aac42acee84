import type { Node } from "prosemirror-model"
import type { Selection } from "prosemirror-state"
import { writeMarkdown } from "../document/writeMarkdown.ts"
import type { MarkdownEditorState } from "../editor/MarkdownEditorState.ts"

/** What other features quote of a file. */
export interface MarkdownSelection {
  /** As markdown. */
  readonly content: string
  readonly plainText: string
  /** The blocks around it, as markdown. */
  readonly context: string | null
}

export const EMPTY_SELECTION: MarkdownSelection = { content: "", plainText: "", context: null }

export function computeSelection(editor: MarkdownEditorState): MarkdownSelection {
  const { doc, selection } = editor.state
  const { from, to } = selection
  if (selection.empty || !isActionableSelection(doc, selection)) return EMPTY_SELECTION
  return {
    content: serializeRange(doc, from, to),
    plainText: selectionToPlainTextQuote(doc, from, to),
    context: computeBlockContext(editor, doc, from, to)
  }
}

export function computeBlockContext(
  _editor: MarkdownEditorState,
  doc: Node,
  from: number,
  to: number
): string | null {
  const start = doc.resolve(from)
  const end = doc.resolve(to)
  const depth = Math.max(1, start.sharedDepth(to))
  if (start.depth < depth || end.depth < depth) return null
  const [contextStart, contextEnd] = [start.before(depth), end.after(depth)]
  return contextStart < contextEnd ? serializeRange(doc, contextStart, contextEnd) : null
}

/** Blank lines and blanks are nothing to talk about. */
function isActionableSelection(doc: Node, { from, to }: Selection): boolean {
  return selectionToPlainTextQuote(doc, from, to) !== ""
}

function selectionToPlainTextQuote(doc: Node, from: number, to: number): string {
  return doc.textBetween(from, to, "\n").trim()
}

/** A word of a heading or an item is that word. Where several blocks are touched, all say what they are. */
export function serializeRange(doc: Node, from: number, to: number): string {
  const start = doc.resolve(from)
  const { parent } = start
  if (!parent.isTextblock || !start.sameParent(doc.resolve(to))) {
    return writeMarkdown(doc.slice(from, to, true).content.content)
  }
  const text = parent.cut(start.parentOffset, to - start.start())
  if (parent.type.spec.code) return text.textContent
  return writeMarkdown([doc.type.schema.nodes.paragraph!.create(null, text.content)])
}
