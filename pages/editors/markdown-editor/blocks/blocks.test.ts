/*
 * Checks how block types are read from a selection and what Enter does in a heading. Bars in the
 * texts mark the cursor or the two ends of a selection, and `aState` turns each text into an
 * editor state.
 */
import type { EditorState } from "prosemirror-state"
import { expect, it } from "vitest"
import { writeMarkdown } from "../document/writeMarkdown.ts"
import { aState } from "../examples/aState.ts"
import { getCurrentBlockType, hasSingleBlockType } from "./blockTypes.ts"
import { HeadingEnterBehavior } from "./HeadingEnterBehavior.ts"

it.each([
  { text: "a|b", type: "paragraph" },
  { text: "## a|b", type: "heading2" },
  { text: "- a|b", type: "bulletList" },
  { text: "> a|b", type: "blockquote" },
  { text: "1. one\n   ```\n   a|b\n   ```", type: "codeBlock" }
])("finds $type around the cursor", ({ text, type }) => {
  expect(getCurrentBlockType({ state: aState(text) })).toBe(type)
})

// Two items of one list count as one kind, and so do two paragraphs of a quote, because nested
// paragraphs are skipped. Headings of different levels are different kinds.
it.each([
  { text: "- o|ne\n- tw|o", isSingle: true },
  { text: "> o|ne\n>\n> tw|o", isSingle: true },
  { text: "- o|ne\n\ntext| ", isSingle: false },
  { text: "# o|ne\n\n## tw|o", isSingle: false }
])("tells for $text whether it is of one kind: $isSingle", ({ text, isSingle }) => {
  expect(hasSingleBlockType({ state: aState(text) })).toBe(isSingle)
})

it.each([
  { text: "# on|e", gives: "# on\n\ne" },
  { text: "# |one", gives: null },
  { text: "# one|", gives: null },
  { text: "# o|n|e", gives: null },
  { text: "on|e", gives: null }
])("splits $text by Enter into $gives", ({ text, gives }) => {
  const state = aState(text)
  // Stays null unless the handler dispatches, which is how the cases that give null show that
  // Enter was left alone.
  let after: EditorState | null = null
  const view = { state, dispatch: (tr: typeof state.tr) => (after = state.apply(tr)) }
  const enter = { key: "Enter", keyCode: 13 } as KeyboardEvent
  HeadingEnterBehavior.props.handleKeyDown!.call(HeadingEnterBehavior, view as never, enter)
  // The cast is needed because TypeScript doesn't follow the assignment inside `dispatch` and
  // would take the value for null.
  const written = after as EditorState | null
  expect(written && writeMarkdown(written.doc.children)).toBe(gives)
})
