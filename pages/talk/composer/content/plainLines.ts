/*
 * Converts between runs and a document in which each paragraph is one line and no sign has a
 * meaning. Reading hands the runs to the plain parser, writing joins the lines with "\n" and lifts
 * chips and pasted texts out as runs of their own. Copied content takes a third path, which
 * flattens nested blocks into paragraphs and strips marks. The space behind an atom is implied in
 * the document, so each direction has to add or remove it exactly once.
 */
import { Fragment, Slice, type Node, type Schema } from "prosemirror-model"
import {
  INLINE_ATOM_TRAILING_SPACE,
  PASTED_TEXT_NODE_NAME,
  SLASH_NODE_NAME,
  slashAttrsOf
} from "./composerSchema.ts"
import type { EditorContent, EditorRun } from "./EditorContent.ts"
import { emojisToText } from "./emojisToText.ts"
import { parsePlainEditorContent } from "./parseEditorContent.ts"
import { isTyped, spacePastedTexts, unspacePastedTexts } from "./pastedTexts.ts"

/** Text as it stands there, character by character: nothing in it is markdown. */
export const readPlainLines = (content: EditorContent, schema: Schema): Node =>
  parsePlainEditorContent(unspacePastedTexts(content), schema)

export function writePlainLines(document: Node): EditorContent {
  const runs: EditorRun[] = []
  const write = (text: string): void => {
    const last = runs.at(-1)
    if (text === "") return
    // Typed text grows the last typed run, so the lines "a" and "b" end up as one run "a\nb".
    // Behind a chip or a pasted text a new run starts.
    if (last && isTyped(last)) runs[runs.length - 1] = { ...last, content: last.content + text }
    else runs.push({ type: "text", content: text })
  }
  emojisToText(document).children.forEach((line, index) => {
    if (index > 0) write("\n")
    let isAfterAtom = false
    for (const node of line.children) {
      const { name } = node.type
      const text = name === "hard_break" ? "\n" : (node.text ?? "")
      // The space behind a chip or a pasted text belongs to it.
      const isSpaced = isAfterAtom && text.startsWith(INLINE_ATOM_TRAILING_SPACE)
      // This must come after `isSpaced`, which still needs the value left by the node before. The
      // last branch clears it again.
      isAfterAtom = true
      if (name === SLASH_NODE_NAME) runs.push({ type: "slash", content: slashAttrsOf(node) })
      else if (name === PASTED_TEXT_NODE_NAME) {
        runs.push({ type: "text", content: node.attrs.text as string, isPasted: true })
      } else {
        isAfterAtom = false
        write(isSpaced ? text.slice(INLINE_ATOM_TRAILING_SPACE.length) : text)
      }
    }
  })
  // Spaces return behind pasted texts only: a pasted text followed by " x" was collected as "x"
  // and leaves as " x", while behind a chip it stays "x".
  return spacePastedTexts(runs)
}

/** The lines of what was copied elsewhere, with its chips and without its formatting. */
export function toPlainSlice({ content }: Slice, { nodes }: Schema): Slice {
  const lines: Node[] = []
  const addLine = (children: Fragment): void => {
    const plain = children.content.map((child) => child.mark([]))
    lines.push(nodes.paragraph!.create(null, plain))
  }
  const addLinesOf = (parent: Fragment): void => {
    // Inline content without a block around it makes up one line. Other content is searched down
    // to its textblocks, so list items and table cells give a line for each of their textblocks.
    if (parent.firstChild?.isInline) addLine(parent)
    else {
      parent.forEach((child) => {
        if (child.type.spec.code)
          child.textContent.split("\n").forEach((line) => addLine(textOf(line, child)))
        else if (child.isTextblock) addLine(child.content)
        else addLinesOf(child.content)
      })
    }
  }
  addLinesOf(content)
  // Open by one level on both sides, so that the first and last line merge into the text at the
  // cursor.
  return new Slice(Fragment.from(lines), 1, 1)
}

/**
 * An empty line of code becomes an empty paragraph, as ProseMirror throws on empty text.
 */
const textOf = (line: string, { type }: Node): Fragment =>
  line === "" ? Fragment.empty : Fragment.from(type.schema.text(line))
