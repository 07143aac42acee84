import type { MarkdownNode, Root, Text } from "#engines/markdown/index.ts"
import { DIFF_WORD_NODE_TYPES, type ChangeKind } from "#shared/records/knowledge/difference.ts"

/** A piece of one side's text. */
export interface WordPart {
  readonly content: string
  /** It differs from the other side. */
  readonly highlighted: boolean
}

/** They end with a line break: else the last word of one and the first of the next would be one word. */
const textBlocks: ReadonlySet<string> = new Set(["heading", "paragraph", "tableCell"])

/** The words of a tree. Code and formulas stand for themselves. */
export function getHighlightableText(node: MarkdownNode): string {
  if (node.type === "text") return (node as Text).value
  const text = (node.children ?? []).map(getHighlightableText).join("")
  return textBlocks.has(node.type) ? `${text}\n` : text
}

/** A single blank between two changed words is marked with them. */
export function joinWordAltParts(parts: readonly WordPart[]): readonly WordPart[] {
  const joined: WordPart[] = []
  parts.forEach((part, index) => {
    const previous = joined.at(-1)
    const isEdge = index === 0 || index === parts.length - 1
    const isBetween = !part.highlighted && part.content.length === 1 && previous?.highlighted
    if (previous && !isEdge && (part.highlighted === previous.highlighted || isBetween)) {
      joined[joined.length - 1] = { ...previous, content: previous.content + part.content }
    } else joined.push(part)
  })
  return joined
}

/** How far the parts have been found in the text. */
interface Cursor {
  part: number
  offset: number
  hasFailed: boolean
}

/** Marks the words that differ. Where parts and text do not fit together, nothing is marked. */
export function applyDiffPartsToAst(
  root: Root,
  parts: readonly WordPart[],
  kind: ChangeKind
): Root {
  const cursor: Cursor = { part: 0, offset: 0, hasFailed: false }
  const marked = applyDiffPartsToNode(root, parts, cursor, kind)
  return !cursor.hasFailed && areDiffPartsConsumed(parts, cursor) ? (marked[0] as Root) : root
}

const areDiffPartsConsumed = (parts: readonly WordPart[], cursor: Cursor): boolean =>
  parts.slice(cursor.part).every(({ content }) => content === "")

function applyDiffPartsToNode(
  node: MarkdownNode,
  parts: readonly WordPart[],
  cursor: Cursor,
  kind: ChangeKind
): readonly MarkdownNode[] {
  if (node.type === "text") return splitTextNodeWithDiffParts(node as Text, parts, cursor, kind)
  if (!node.children) return [node]
  const children = node.children.flatMap((child) =>
    applyDiffPartsToNode(child, parts, cursor, kind)
  )
  if (textBlocks.has(node.type)) splitTextNodeWithDiffParts(lineBreak, parts, cursor, kind)
  return [{ ...node, children }]
}

const lineBreak: Text = { type: "text", value: "\n" }

function splitTextNodeWithDiffParts(
  node: Text,
  parts: readonly WordPart[],
  cursor: Cursor,
  kind: ChangeKind
): readonly MarkdownNode[] {
  const pieces: MarkdownNode[] = []
  let place = 0
  while (place < node.value.length && !cursor.hasFailed) {
    const part = parts[cursor.part]
    if (!part) {
      cursor.hasFailed = true
      break
    }
    const length = Math.min(part.content.length - cursor.offset, node.value.length - place)
    const value = node.value.slice(place, place + length)
    cursor.hasFailed = !part.content.startsWith(value, cursor.offset)
    const text: Text = { type: "text", value }
    if (value !== "") {
      pieces.push(part.highlighted ? { type: DIFF_WORD_NODE_TYPES[kind], children: [text] } : text)
    }
    place += length
    cursor.offset += length
    if (cursor.offset === part.content.length) {
      cursor.part++
      cursor.offset = 0
    }
  }
  return pieces
}
