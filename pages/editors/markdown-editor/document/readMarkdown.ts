/*
 * Parses markdown into a ProseMirror document and cuts the same text into one slice for each
 * top-level block. The tokenizer gets `context` through the parser, and the line ranges found
 * there after the parse are turned into offsets by `findLines`. Gaps, sources and `rest` follow
 * each other without overlap, so joined in order they give the text back. The token table below
 * decides which node or mark a token becomes, and keeps list signs, tightness and kinds of line
 * break as attributes for writing.
 */
import type { Token } from "markdown-it"
import { defaultMarkdownParser, MarkdownParser } from "prosemirror-markdown"
import type { Node } from "prosemirror-model"
import { markdownFileSchema } from "./markdownFileSchema.ts"
import { markdownTokenizer, type ReadingContext } from "./markdownTokenizer.ts"

/** A top-level block as it stands in a file. */
export interface WrittenBlock {
  readonly node: Node
  /** What parts it from the block above, line ends and blanks. */
  readonly before: string
  readonly source: string
}

export interface WrittenDocument {
  readonly doc: Node
  readonly blocks: readonly WrittenBlock[]
  /** What stands below the last block. */
  readonly rest: string
}

/** Reads markdown into the editor's document, and keeps how each block is written. */
export function readMarkdown(text: string, context: ReadingContext = {}): WrittenDocument {
  const doc = parser.parse(text, context)
  // Must come after the parse, which has the context in hand. Blocks and the document's children
  // are then paired by index, so both need the same order.
  const { blocks = [] } = context
  const places = findLines(text)
  let end = 0
  // An empty document has a paragraph that no line stands for.
  const written = blocks.map(([firstLine, nextLine], index) => {
    // `nextLine` is the line after the block, so its last line is `nextLine - 1`. That line's own
    // end falls to the next `before` or to `rest`: "a\n\nb" with [0, 1] and [2, 3] gives "a", then
    // "\n\n" before "b".
    const start = places[firstLine]!.start
    const before = text.slice(end, start)
    end = places[nextLine - 1]!.end
    return { node: doc.child(index), before, source: text.slice(start, end) }
  })
  return { doc, blocks: written, rest: text.slice(end) }
}

/** The same line ends that the tokenizer knows. */
export const lineEnds = /\r\n?|\n/g

function findLines(text: string): readonly { readonly start: number; readonly end: number }[] {
  const lines: { start: number; end: number }[] = []
  let start = 0
  for (const { index, 0: lineEnd } of text.matchAll(lineEnds)) {
    lines.push({ start, end: index })
    start = index + lineEnd.length
  }
  // The last line has no line end to match. An empty text thus still has one line, from 0 to 0.
  return [...lines, { start, end: text.length }]
}

const { hr, list_item: _item, image: _image, ...tokens } = defaultMarkdownParser.tokens

const parser = new MarkdownParser(markdownFileSchema, markdownTokenizer, {
  ...tokens,
  hr: hr!,
  list_item: {
    block: "list_item",
    // Three states: true and false for a task, null for a plain item.
    getAttrs: ({ meta }) => ({ checked: (meta as { checked?: boolean } | null)?.checked ?? null })
  },
  bullet_list: {
    block: "bullet_list",
    getAttrs: (token, all, index) => ({ tight: isTight(all, index), sign: token.markup })
  },
  ordered_list: {
    block: "ordered_list",
    getAttrs: (token, all, index) => ({
      tight: isTight(all, index),
      order: Number(token.attrGet("start") ?? 1),
      sign: token.markup
    })
  },
  image: {
    node: "image",
    getAttrs: (token) => ({
      src: token.attrGet("src"),
      title: token.attrGet("title"),
      alt: token.content
    })
  },
  hardbreak: {
    node: "hard_break",
    // A tag such as "<br>" is kept as written. Other ways to break a line become a backslash.
    getAttrs: ({ markup }) => ({ markup: markup.startsWith("<") ? markup : "\\" })
  },
  softbreak: { node: "soft_break" },
  s: { mark: "strikethrough" },
  underline: { mark: "underline" },
  html_inline: { mark: "source", noCloseToken: true },
  html_block: { block: "source_block", noCloseToken: true },
  source_block: { block: "source_block", noCloseToken: true },
  math_inline: { block: "math_inline", noCloseToken: true },
  math_display: { block: "math_display", noCloseToken: true },
  table: { block: "table" },
  thead: { ignore: true },
  tbody: { ignore: true },
  tr: { block: "table_row" },
  th: { block: "table_header", getAttrs: readAlignment },
  td: { block: "table_cell", getAttrs: readAlignment }
})

/** The paragraphs of a tight list are hidden. */
function isTight(all: readonly Pick<Token, "type" | "hidden" | "level">[], list: number): boolean {
  const { level } = all[list]!
  // An item lies one level below its list and its paragraphs two, so paragraphs of nested lists
  // are passed over. The list's closing token has the list's own level and ends the loop.
  for (let index = list + 1; all[index]!.level > level; index++) {
    const { type, hidden, level: ownLevel } = all[index]!
    if (type === "paragraph_open" && ownLevel === level + 2) return hidden
  }
  return true
}

function readAlignment(token: Token) {
  // Without a style this searches the text "null", finds nothing and gives null.
  return { align: /text-align:\s*(\w+)/.exec(String(token.attrGet("style")))?.[1] ?? null }
}
