/*
 * Reads stored runs into an editor document, as markdown where that yields formatting and
 * otherwise line by line. For markdown, each chip or pasted text is swapped for a marker string,
 * the joined text is parsed, and the markers in the tree are then swapped back for atoms. If a
 * marker got lost or no formatting came out, the runs are read again as plain lines. Both ways put
 * a space behind each atom, which `serializeDocument` takes away again when writing.
 */
import type { MarkdownParser } from "prosemirror-markdown"
import { Fragment, type Mark, type Node, type Schema } from "prosemirror-model"
import { markdownEscape, unescapeMarkdown } from "../../../editors/rich-text/index.ts"
import { ChipMarkers } from "./ChipMarkers.ts"
import {
  composerBaseSchema,
  INLINE_ATOM_TRAILING_SPACE,
  PASTED_TEXT_NODE_NAME,
  SLASH_NODE_NAME
} from "./composerSchema.ts"
import { createMarkdownParser } from "./createMarkdownParser.ts"
import { createSerializer } from "./createSerializer.ts"
import type { ChipRun, EditorContent, EditorRun, PastedRun } from "./EditorContent.ts"
import { isTyped, unspacePastedTexts } from "./pastedTexts.ts"
import { hasMarks, serializeDocument } from "./serializeDocument.ts"

const baseParser = createMarkdownParser(composerBaseSchema)

export function parseEditorContent(content: EditorContent): Node {
  return parseEditorContentWith(content, baseParser, composerBaseSchema)
}

/** Text with formatting is read as markdown, any other as the lines that it has. */
export function parseEditorContentWith(
  given: EditorContent,
  parser: MarkdownParser,
  schema: Schema
): Node {
  // Atoms bring their own space, so one that is written out behind a pasted text would otherwise
  // appear twice.
  const content = unspacePastedTexts(given)
  const text = content.map((run) => (isTyped(run) ? run.content : "")).join("")
  const chips = new ChipMarkers<AtomRun>(text)
  const markdown = content.map((run) => (isTyped(run) ? run.content : chips.add(run))).join("")
  const parsed = withChips(parser.parse(markdown), chips)
  if (parsed && hasMarkdownFormatting(parsed)) return parsed
  // If "a\*b" loses its backslash and the serializer writes "a*b" back as "a\*b", the document
  // holds "a*b". If the two differ, the backslash stays in the text.
  if (text.search(markdownEscape) >= 0) {
    // Backslashes are escapes when writing the lines without them gives them back. Others were typed.
    const lines = parsePlainEditorContent(content.map(withoutEscapes), schema)
    // The serializer meets the atoms in the order of the runs, the same in which `chips.add` took
    // them, so a running index names each by its own marker.
    let index = 0
    const serializer = createSerializer(() => chips.at(index++))
    if (serializeDocument(serializer, lines) === markdown) return lines
  }
  return parsePlainEditorContent(content, schema)
}

function withoutEscapes(run: EditorRun): EditorRun {
  // Pasted texts keep their backslashes, because they are content and were not written as
  // markdown.
  return isTyped(run) ? { ...run, content: unescapeMarkdown(run.content) } : run
}

/** One paragraph for each line, and nothing in it is markdown. */
export function parsePlainEditorContent(content: EditorContent, schema: Schema): Node {
  const { doc, paragraph } = schema.nodes
  const paragraphs: Node[] = []
  let line: Node[] = []
  const closeLine = () => {
    paragraphs.push(paragraph!.create(null, Fragment.fromArray(line)))
    line = []
  }
  // `line` lives on from run to run, so a chip between two texts stays in their paragraph.
  for (const run of content) {
    if (!isTyped(run)) {
      line.push(...createAtom(run, schema))
      continue
    }
    // "\r\n" comes first in the pattern, so it counts as one line end and not as two.
    run.content.split(/\r\n|\r|\n/).forEach((text, index) => {
      if (index > 0) closeLine()
      // ProseMirror refuses empty text nodes. An empty line becomes a paragraph without children.
      if (text) line.push(schema.text(text))
    })
  }
  // The last line has no line end to close it. Empty content thus gives one empty paragraph.
  closeLine()
  return doc!.create(null, paragraphs)
}

type AtomRun = ChipRun | PastedRun

/** With the space that follows it. */
function createAtom(run: AtomRun, schema: Schema, marks?: readonly Mark[]): readonly Node[] {
  const { [SLASH_NODE_NAME]: slash, [PASTED_TEXT_NODE_NAME]: pastedText } = schema.nodes
  const atom =
    run.type === "slash"
      ? slash!.create(run.content, null, marks)
      : pastedText!.create({ text: run.content }, null, marks)
  return [atom, schema.text(INLINE_ATOM_TRAILING_SPACE, marks)]
}

export function hasMarkdownFormatting(document: Node): boolean {
  return document.children.some(({ type }) => type.name !== "paragraph") || hasMarks(document)
}

/** Null when a chip stood where none can be, such as in the address of a link. */
function withChips(document: Node, chips: ChipMarkers<AtomRun>): Node | null {
  if (chips.size === 0) return document
  const { schema } = document.type
  let placed = 0
  const replace = (node: Node): Node => {
    if (node.isLeaf) return node
    if (!node.inlineContent) return node.copy(Fragment.fromArray(node.children.map(replace)))
    const children = node.children.flatMap((child) => {
      // A marker in a code block stays text and isn't counted, so the totals differ below and the
      // whole content falls back to plain lines.
      if (!child.isText || node.type.spec.code) return [child]
      return chips.split(child.text ?? "").flatMap((piece) => {
        if (typeof piece === "string") return schema.text(piece, child.marks)
        placed++
        // Within inline code the atom drops the code mark and keeps the others, while the text on
        // both sides stays code.
        const marks = child.marks.filter(({ type }) => type.name !== "code")
        return createAtom(piece, schema, marks)
      })
    })
    return node.copy(Fragment.fromArray(children))
  }
  const replaced = replace(document)
  return placed === chips.size ? replaced : null
}
