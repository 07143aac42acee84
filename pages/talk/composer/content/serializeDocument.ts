import type { MarkdownSerializer } from "prosemirror-markdown"
import { Fragment, type Node } from "prosemirror-model"
import { indentBlock, longestRun, settleMarkEdges } from "../../../editors/rich-text/index.ts"
import {
  INLINE_ATOM_TRAILING_SPACE,
  PASTED_TEXT_NODE_NAME,
  SLASH_NODE_NAME
} from "./composerSchema.ts"

/**
 * Plain paragraphs are the lines that somebody typed, so they are written as lines. Beside lists, code
 * or formatted text, paragraphs need the blank line of markdown; `paragraphsWithMarks` does without it
 * where only marks are in the way.
 */
export function serializeDocument(
  serializer: MarkdownSerializer,
  document: Node,
  paragraphsWithMarks = false
): string {
  const isMarked = hasMarks(document)
  const { children } = withoutTrailingSpaces(isMarked ? settleMarkEdges(document) : document)
  const isLines =
    children.length > 0 &&
    children.every(({ type }) => type.name === "paragraph") &&
    (paragraphsWithMarks || !isMarked)
  return isLines
    ? children.map((paragraph) => writeInline(serializer, paragraph)).join("\n")
    : writeBlocks(serializer, document.copy(Fragment.from(children)))
}

/** The space behind a chip or a pasted text belongs to it. Reading puts it back. */
function withoutTrailingSpaces(node: Node): Node {
  if (node.isLeaf) return node
  const children = node.children.flatMap((child, index) => {
    const before = node.maybeChild(index - 1)?.type.name
    const isAfterChip = before === SLASH_NODE_NAME || before === PASTED_TEXT_NODE_NAME
    const text = child.text ?? ""
    if (!isAfterChip || !text.startsWith(INLINE_ATOM_TRAILING_SPACE)) {
      return withoutTrailingSpaces(child)
    }
    return text === INLINE_ATOM_TRAILING_SPACE ? [] : child.cut(INLINE_ATOM_TRAILING_SPACE.length)
  })
  return node.copy(Fragment.fromArray(children))
}

export function hasMarks(document: Node): boolean {
  let isMarked = false
  document.descendants((node) => {
    isMarked ||= node.isInline && node.marks.length > 0
    return !isMarked
  })
  return isMarked
}

/**
 * Each block is written by itself: the toolkit looks at the end of all that it wrote before, which
 * takes its time in long lists.
 */
function writeBlocks(serializer: MarkdownSerializer, parent: Node): string {
  let text = ""
  const lastFilled = parent.children.findLastIndex((child) => !isEmptyParagraph(child))
  parent.children.slice(0, lastFilled + 1).forEach((child, index) => {
    if (isEmptyParagraph(child)) {
      // A further blank line stands for it.
      if (text) text += "\n"
      return
    }
    if (text) text += isTightAfter(parent, index) ? "\n" : "\n\n"
    text += writeBlock(serializer, child, parent, index)
  })
  return text
}

/** A list right below the text of its item, unless that would be read on as text. */
function isTightAfter(parent: Node, index: number): boolean {
  const { type, attrs, firstChild } = parent.child(index)
  return (
    parent.type.name === "list_item" &&
    parent.child(index - 1).isTextblock &&
    (type.name === "bullet_list" || (type.name === "ordered_list" && attrs.order === 1)) &&
    firstChild?.textContent !== ""
  )
}

function writeBlock(
  serializer: MarkdownSerializer,
  node: Node,
  parent: Node,
  index: number
): string {
  switch (node.type.name) {
    case "heading":
      return `${"#".repeat(node.attrs.level as number)} ${writeInline(serializer, node)}`
    case "blockquote":
      return indentBlock(writeBlocks(serializer, node), "> ", "> ")
    case "code_block":
      return writeCode(node)
    case "bullet_list": {
      const marker = usesAlternateListMarker(node, parent, index) ? "- " : "* "
      return writeItems(serializer, node, () => marker)
    }
    case "ordered_list": {
      const sign = usesAlternateListMarker(node, parent, index) ? ")" : "."
      const first = node.attrs.order as number
      return writeItems(serializer, node, (item) => `${first + item}${sign} `)
    }
    case "table":
      return writeTable(serializer, node)
    default:
      return writeInline(serializer, node)
  }
}

function writeInline(serializer: MarkdownSerializer, block: Node): string {
  return serializer.serialize(block.type.schema.topNodeType.create(null, block))
}

function writeItems(
  serializer: MarkdownSerializer,
  list: Node,
  markerOf: (item: number) => string
): string {
  const items = list.children.map((item, index) => {
    const marker = markerOf(index)
    return indentBlock(writeBlocks(serializer, item), marker, " ".repeat(marker.length))
  })
  return items.join("\n")
}

function writeCode(node: Node): string {
  const { params } = node.attrs as { readonly params: string }
  const sign = params.includes("`") ? "~" : "`"
  const fence = sign.repeat(Math.max(3, longestRun(node.textContent, sign) + 1))
  return `${fence}${params}\n${node.textContent}\n${fence}`
}

function writeTable(serializer: MarkdownSerializer, table: Node): string {
  const rows = table.children.map((row) =>
    row.children.flatMap((cell) => {
      const covered = Array.from({ length: (cell.attrs.colspan as number) - 1 }, () => "")
      return [writeInline(serializer, cell).replaceAll("|", "\\|"), ...covered]
    })
  )
  const width = Math.max(...rows.map((cells) => cells.length))
  const lines = rows.map((cells) => {
    const filled = Array.from({ length: width }, (_, column) => cells[column] ?? "")
    return `| ${filled.join(" | ")} |`
  })
  return lines.toSpliced(1, 0, `|${" --- |".repeat(width)}`).join("\n")
}

function isEmptyParagraph(node: Node): boolean {
  return node.type.name === "paragraph" && node.childCount === 0
}

/** Two lists side by side need two markers, or they are read as one. */
export function usesAlternateListMarker(node: Node, parent: Node, index: number): boolean {
  let lists = 0
  for (let before = index - 1; before >= 0; before--) {
    const sibling = parent.child(before)
    if (sibling.type === node.type) lists++
    else if (!isEmptyParagraph(sibling)) break
  }
  return lists % 2 === 1
}
