/*
 * Checks that marks stay with their passages while a document changes, and that a passage is found
 * at the right positions in it. The first test runs the plugin on a bare `EditorState`, without a
 * view, and reads the decorations it would draw. The second calls `findPassage` directly.
 */
import { Schema } from "prosemirror-model"
import { EditorState, type Transaction } from "prosemirror-state"
import type { DecorationSet } from "prosemirror-view"
import { expect, it } from "vitest"
import { createCommentMarks, markPassages, type MarkedPassage } from "./commentMarksPlugin.ts"
import { findPassage, readText } from "./findPassage.ts"

/**
 * `boat` stands in for an emoji: it takes one position in the document but reads as the six
 * characters ":boat:".
 */
const schema = new Schema({
  nodes: {
    doc: { content: "line+" },
    line: { content: "(text | boat)*" },
    text: {},
    boat: { inline: true, leafText: () => ":boat:" }
  }
})
const write = (...lines: readonly string[]) =>
  schema.node(
    "doc",
    null,
    lines.map((line) => schema.node("line", null, schema.text(line)))
  )

const commentOn = (selectedText: string): MarkedPassage => ({
  passage: { selectedText, textBefore: "", textAfter: "" },
  comment: { id: selectedText, number: 1, label: "Why?" }
})
it.each<{ when: string; change: (tr: Transaction) => Transaction; marked: string[] }>([
  {
    when: "its words are corrected",
    change: (tr) => tr.insertText("very ", "Cheese".length + 2 + "Milk came ".length + 1),
    marked: ["Milk came very late", "Rain"]
  },
  {
    when: "others have changed what stands around it",
    // Replacing the whole document removes each decoration, so the passages have to be searched
    // for again. "Rain" is then found inside "Rain!".
    change: (tr) =>
      tr.replaceWith(0, tr.doc.content.size, write("Brie", "Milk came late", "Rain!")),
    marked: ["Milk came late", "Rain"]
  },
  { when: "it is gone", change: (tr) => tr.delete(8, 24), marked: ["Rain"] }
])("marks a passage when $when, and when the comments are told anew", ({ change, marked }) => {
  const plugin = createCommentMarks(() => {})
  let state = EditorState.create({
    doc: write("Cheese", "Milk came late", "Rain"),
    plugins: [plugin]
  })
  const readMarked = () => {
    const drawn = plugin.props.decorations?.call(plugin, state) as DecorationSet
    // The numbers are widgets with no width, so `from` equals `to`. Only the highlights remain.
    const passages = drawn.find().filter(({ from, to }) => from < to)
    return passages.map(({ from, to }) => state.doc.textBetween(from, to))
  }
  const comments = [commentOn("Milk came late"), commentOn("Rain")]
  state = state.apply(markPassages(state, comments))
  state = state.apply(change(state.tr))
  expect(readMarked()).toEqual(marked)
  // Sends the same comments once more. "Milk came very late" no longer contains the selected text,
  // so its mark can only survive through the decoration that already stands there.
  state = state.apply(markPassages(state, comments))
  expect(readMarked()).toEqual(marked)
})

it("finds a passage that ends with an emoji", () => {
  const line = schema.node("line", null, [
    schema.text("By "),
    schema.node("boat"),
    schema.text(" home")
  ])
  // The passage has 9 characters in the text, but "By " and the boat take positions 1 to 4 in the
  // document. So `to` is 5, not 10.
  const passage = { selectedText: "By :boat:", textBefore: "", textAfter: "" }
  expect(findPassage(readText(schema.node("doc", null, [line])), passage)).toEqual({
    from: 1,
    to: 5
  })
})
