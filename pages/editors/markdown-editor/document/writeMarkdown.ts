/*
 * Turns document nodes into markdown text by walking down the tree. `writeBlocks` joins the blocks
 * of one parent and settles the list signs, and `writeBlock` picks the form by node type. Lists
 * and quotes call `writeBlocks` again for their content and put a prefix before its lines.
 * Paragraphs, headings and table cells end in `writeInline`, where the serializer writes text,
 * marks and inline nodes, while block syntax is added outside it.
 */
import { MarkdownSerializer } from "prosemirror-markdown"
import type { Node } from "prosemirror-model"
import {
  indentBlock,
  escapeHref,
  longestRun,
  markWriters,
  settleMarkEdges,
  writeText
} from "../../rich-text/index.ts"
import { markdownFileSchema } from "./markdownFileSchema.ts"

/** Writes blocks in the editor's own way: the same document always gives the same text. */
export function writeMarkdown(blocks: readonly Node[]): string {
  return writeBlocks(
    settleMarkEdges(markdownFileSchema.topNodeType.create(null, [...blocks])),
    "\n\n"
  )
}

/** Markdown has no empty paragraphs. */
export function isEmptyParagraph({ type, childCount }: Node): boolean {
  return type.name === "paragraph" && childCount === 0
}

function writeBlocks(parent: Node, separator: string): string {
  let text = ""
  let before: Node | undefined
  let sign = ""
  for (const block of parent.children) {
    // Skipped before `before` is set, so two lists with only an empty paragraph between them still
    // count as neighbours and get different signs.
    if (isEmptyParagraph(block)) continue
    // Two lists side by side need two signs, or they are read as one.
    sign = before?.type === block.type ? otherSign(block, sign) : (block.attrs.sign as string)
    text += (before ? separator : "") + writeBlock(block, sign, parent)
    before = block
  }
  return text
}

/**
 * Bullets change to bullets and number signs to number signs, since the other kind would change
 * the list's type.
 */
const otherSigns: Readonly<Record<string, string>> = {
  "-": "*",
  "*": "-",
  "+": "-",
  ".": ")",
  ")": "."
}

/**
 * `used` is the sign that was written, not the one the list above has as its attribute. Three "-"
 * lists in a row therefore come out as "-", "*", "-".
 */
function otherSign({ attrs }: Node, used: string): string {
  return attrs.sign === used ? otherSigns[used]! : (attrs.sign as string)
}

function writeBlock(node: Node, sign: string, parent: Node): string {
  switch (node.type.name) {
    case "heading":
      // A heading ends with its line, so line breaks inside become blanks. The trim turns an empty
      // "## " into "##".
      return `${"#".repeat(node.attrs.level as number)} ${writeInline(node).replaceAll("\n", " ")}`.trimEnd()
    case "blockquote":
      // Takes the blank off the bare prefix that an empty line between two blocks gets.
      return indentBlock(writeBlocks(node, "\n\n"), "> ", "> ").replace(/> $/gm, ">")
    case "horizontal_rule":
      // In a list, or below a text, "---" would mean something else.
      return parent.type.name === "list_item" ? "___" : "---"
    case "code_block":
      return writeCode(node)
    case "math_display":
      return `$$\n${node.textContent}\n$$`
    case "source_block":
      return node.textContent
    case "bullet_list":
      return writeItems(node, () => `${sign} `)
    case "ordered_list":
      // Counts on from the list's first number: order 3 with "." gives the third item "5. ".
      return writeItems(node, (index) => `${(node.attrs.order as number) + index}${sign} `)
    case "table":
      return writeTable(node)
    default:
      return writeInline(node)
  }
}

function writeItems(list: Node, markerOf: (index: number) => string): string {
  const separator = isTight(list) ? "\n" : "\n\n"
  const items = list.children.map((item, index) => {
    const { checked } = item.attrs as { readonly checked: boolean | null }
    const task = checked === null ? "" : checked ? "[x] " : "[ ] "
    const marker = markerOf(index)
    // The blanks are as wide as the marker, four for "10. " and three for "9. ", so later lines
    // stay inside the item. The trim leaves an empty item as its bare marker.
    return indentBlock(
      task + writeBlocks(item, separator),
      marker,
      " ".repeat(marker.length)
    ).trimEnd()
  })
  return items.join(separator)
}

/**
 * The attribute alone is not enough. An item with two paragraphs, parted by one line end only,
 * would be read back as one, so such a list is written loose.
 */
function isTight(list: Node): boolean {
  return (
    list.attrs.tight === true &&
    list.children.every((item) => {
      const blocks = item.children.filter((block) => !isEmptyParagraph(block))
      return blocks.every((block, index) => index === 0 || canInterrupt(block))
    })
  )
}

/** Needs no blank line below a text. */
function canInterrupt({ type, attrs, firstChild }: Node): boolean {
  switch (type.name) {
    case "heading":
    case "blockquote":
    case "code_block":
    case "math_display":
      return true
    case "bullet_list":
    case "ordered_list":
      // In CommonMark a list can interrupt a paragraph only if it starts with 1 and its first item
      // is not empty. "2. b" right below a text would become part of that text. Bullet lists have
      // no order and count as 1.
      return (attrs.order ?? 1) === 1 && firstChild?.textContent !== ""
    default:
      return false
  }
}

function writeCode(node: Node): string {
  const { params } = node.attrs as { readonly params: string }
  // The info string behind a backtick fence may not contain a backtick, so such params need
  // tildes.
  const sign = params.includes("`") ? "~" : "`"
  // Longer than the longest run in the code, which could otherwise close the block: a run of three
  // gives a fence of four.
  const fence = sign.repeat(Math.max(3, longestRun(node.textContent, sign) + 1))
  return `${fence}${params}\n${node.textContent}${node.textContent ? "\n" : ""}${fence}`
}

const rulers: Readonly<Record<string, string>> = { left: ":--", center: ":-:", right: "--:" }

function writeTable(table: Node): string {
  const rows = table.children.map((row) =>
    row.children.flatMap((cell) => {
      // Markdown tables have no merged cells. A colspan of 3 is written as the text and two empty
      // cells, which keeps later cells in their columns.
      const covered = Array.from({ length: (cell.attrs.colspan as number) - 1 }, () => "")
      // A row is one line, and a bare "|" would start another cell.
      return [writeInline(cell).replaceAll("\n", " ").replaceAll("|", "\\|"), ...covered]
    })
  )
  const width = Math.max(...rows.map((cells) => cells.length))
  const columns = Array.from({ length: width }, (_, column) => column)
  const lines = rows.map(
    (cells) => `| ${columns.map((column) => cells[column] ?? "").join(" | ")} |`
  )
  // The first row decides the alignment. A column without a cell there, or without an alignment,
  // gets "---".
  const aligned = columns.map(
    (column) => rulers[table.firstChild?.maybeChild(column)?.attrs.align as string] ?? "---"
  )
  // The ruler goes below the first row, which markdown reads as the header.
  return lines.toSpliced(1, 0, `| ${aligned.join(" | ")} |`).join("\n")
}

function writeInline(block: Node): string {
  // The serializer writes the content of a node, so the block is wrapped in a document first.
  // `create` does not check content, which lets a table cell stand there on its own.
  return serializer.serialize(markdownFileSchema.topNodeType.create(null, block)).trim()
}

type WriteNode = ConstructorParameters<typeof MarkdownSerializer>[0][string]

const writeContent: WriteNode = (state, node) => state.renderInline(node)

const serializer = new MarkdownSerializer(
  {
    paragraph: writeContent,
    heading: writeContent,
    table_header: writeContent,
    table_cell: writeContent,
    // False turns off the serializer's own escaping, which would otherwise be applied on top of
    // what `writeText` returns.
    text: (state, node, parent, index) => state.text(writeText(node, parent, index, "file"), false),
    image(state, node) {
      const { src, alt, title } = node.attrs as { src: string; alt: string; title: string | null }
      const name = title === null ? "" : ` "${title.replace(/["\\]/g, "\\$&")}"`
      state.write(`![${alt}](${escapeHref(src)}${name})`)
    },
    hard_break(state, node, parent, index) {
      const { markup } = node.attrs as { readonly markup: string }
      // With nothing but breaks behind it, a backslash would break no line and be read as a
      // character, so it is dropped. A written tag such as "<br>" stays.
      const isLast = parent.children.slice(index).every(({ type }) => type.name.endsWith("_break"))
      if (isLast && markup === "\\") return
      // Only a paragraph can hold a real line end. Headings and table cells are single lines and
      // get "<br>" instead.
      const isLine = parent.type.name === "paragraph" && markup === "\\"
      state.write(isLine ? "\\\n" : markup === "\\" ? "<br>" : markup)
    },
    soft_break(state, _node, parent, index) {
      const before = parent.maybeChild(index - 1)
      // A blank line would end the paragraph.
      const isEmptyLine =
        !before || before.type.name === "soft_break" || before.attrs.markup === "\\"
      // A break at the start, at the end, or after a line end that is already written adds
      // nothing.
      if (!isEmptyLine && index < parent.childCount - 1) state.write("\n")
    },
    math_inline: (state, node) => state.write(`$${node.textContent}$`),
    custom_emoji: (state, node) => state.write(`:${node.attrs.shortcode as string}:`)
  },
  {
    ...markWriters,
    underline: { ...markWriters.underline!, open: "<u>", close: "</u>" },
    source: { open: "", close: "", escape: false },
    added: { open: "", close: "", mixable: true },
    removed: { open: "", close: "", mixable: true }
  }
)
