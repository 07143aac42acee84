import type { MarkdownParser } from "prosemirror-markdown"
import { Fragment, type Node, type Schema } from "prosemirror-model"
import { ChipMarkers } from "./ChipMarkers.ts"
import {
  composerBaseSchema,
  INLINE_ATOM_TRAILING_SPACE,
  SLASH_NODE_NAME
} from "./composerSchema.ts"
import { createMarkdownParser } from "./createMarkdownParser.ts"
import { createSerializer } from "./createSerializer.ts"
import type { EditorContent, EditorRun, SlashNodeAttrs } from "./EditorContent.ts"
import { markdownEscape, unescapeMarkdown } from "./escapeMarkdown.ts"
import { hasMarks, serializeDocument } from "./serializeDocument.ts"

const baseParser = createMarkdownParser(composerBaseSchema)

export function parseEditorContent(content: EditorContent): Node {
  return parseEditorContentWith(content, baseParser, composerBaseSchema)
}

/** Text with formatting is read as markdown, any other as the lines that it has. */
export function parseEditorContentWith(
  content: EditorContent,
  parser: MarkdownParser,
  schema: Schema
): Node {
  const text = content.map((run) => (run.type === "text" ? run.content : "")).join("")
  const chips = new ChipMarkers<SlashNodeAttrs>(text)
  const markdown = content
    .map((run) => (run.type === "text" ? run.content : chips.add(run.content)))
    .join("")
  const parsed = withChips(parser.parse(markdown), chips)
  if (parsed && hasMarkdownFormatting(parsed)) return parsed
  if (text.search(markdownEscape) >= 0) {
    // Backslashes are escapes when writing the lines without them gives them back. Others were typed.
    const lines = parsePlainEditorContent(content.map(withoutEscapes), schema)
    let index = 0
    const serializer = createSerializer(() => chips.at(index++))
    if (serializeDocument(serializer, lines) === markdown) return lines
  }
  return parsePlainEditorContent(content, schema)
}

function withoutEscapes(run: EditorRun): EditorRun {
  return run.type === "text" ? { ...run, content: unescapeMarkdown(run.content) } : run
}

/** One paragraph for each line, and nothing in it is markdown. */
export function parsePlainEditorContent(content: EditorContent, schema: Schema): Node {
  const { doc, paragraph, [SLASH_NODE_NAME]: slash } = schema.nodes
  const paragraphs: Node[] = []
  let line: Node[] = []
  const closeLine = () => {
    paragraphs.push(paragraph!.create(null, Fragment.fromArray(line)))
    line = []
  }
  for (const run of content) {
    if (run.type === "slash") {
      line.push(slash!.create(run.content), schema.text(INLINE_ATOM_TRAILING_SPACE))
      continue
    }
    run.content.split(/\r\n|\r|\n/).forEach((text, index) => {
      if (index > 0) closeLine()
      if (text) line.push(schema.text(text))
    })
  }
  closeLine()
  return doc!.create(null, paragraphs)
}

export function hasMarkdownFormatting(document: Node): boolean {
  return document.children.some(({ type }) => type.name !== "paragraph") || hasMarks(document)
}

/** Null when a chip stood where none can be, such as in the address of a link. */
function withChips(document: Node, chips: ChipMarkers<SlashNodeAttrs>): Node | null {
  if (chips.size === 0) return document
  const { schema } = document.type
  const { [SLASH_NODE_NAME]: slash } = schema.nodes
  let placed = 0
  const replace = (node: Node): Node => {
    if (node.isLeaf) return node
    if (!node.inlineContent) return node.copy(Fragment.fromArray(node.children.map(replace)))
    const children = node.children.flatMap((child) => {
      if (!child.isText || node.type.spec.code) return [child]
      return chips.split(child.text ?? "").flatMap((piece) => {
        if (typeof piece === "string") return schema.text(piece, child.marks)
        placed++
        const marks = child.marks.filter(({ type }) => type.name !== "code")
        return [slash!.create(piece, null, marks), schema.text(INLINE_ATOM_TRAILING_SPACE, marks)]
      })
    })
    return node.copy(Fragment.fromArray(children))
  }
  const replaced = replace(document)
  return placed === chips.size ? replaced : null
}
