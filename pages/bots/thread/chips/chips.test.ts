/*
 * Checks chips in three forms: as tokens in a sent text, as runs of composer content, and as nodes
 * in a ProseMirror document. The text tests go there and back, since a message must return with
 * the same words and notes. The editor tests use a one-line schema and apply transactions to a
 * bare state without a view, so the plugin's position list is carried along by hand.
 */
import { history, undo } from "prosemirror-history"
import { Schema, type Node } from "prosemirror-model"
import { EditorState, TextSelection, type Transaction } from "prosemirror-state"
import { expect, it } from "vitest"
import type { UserNote } from "#shared/records/bots/userMessages.ts"
import { EMPTY_SLASH_NODE_ATTRS } from "../../../talk/composer/index.ts"
import {
  chipBeforeCaret,
  chipRangeOf,
  chipsIn,
  dropSpacesBeforePunctuation,
  removeChip,
  removedChips
} from "./chipEditing.ts"
import { newChipPositions } from "./chipPlugin.ts"
import type { ChipSource, MessageWords } from "./ChipSource.ts"
import { firstWordsOf } from "./chipWords.ts"
import { chipAttrs, messageOfSent, wordsOfMessage } from "./composerContent.ts"
import { chipTextOf, chipWordsOf, wordsText } from "./messageText.ts"

/**
 * The note stays empty because chipTextOf empties it in what it sends, and the round trips compare
 * whole objects.
 */
const aNote = (passage: string): UserNote => ({
  message: { id: "m", role: "assistant", at: 5 },
  passage,
  note: ""
})
const aQuote = (passage: string): ChipSource => ({ kind: "quote", note: aNote(passage) })
const aDocument = (path: string): ChipSource => ({ kind: "document", path })

// In the backslash case, the typed token has two backslashes before it and gets three more, which
// makes five: odd, so it reads back as text. The one before the chip is doubled to two: even, so
// the chip stays a chip. The last one has no token behind it and is left alone.
it.each<{ when: string; words: MessageWords; text: string }>([
  {
    when: "quotes and a document",
    words: [aQuote("one"), " or ", aQuote("two"), ": see ", aDocument("notes/plan.md")],
    text: '[quote 1] or [quote 2]: see [document "notes/plan.md"]'
  },
  { when: "a typed token", words: ["[quote 1]"], text: "\\[quote 1]" },
  {
    when: "backslashes before typed tokens and chips",
    words: ["\\\\[quote 1] C:\\", aQuote("one"), "\\"],
    text: "\\\\\\\\\\[quote 1] C:\\\\[quote 1]\\"
  },
  {
    when: "brackets and quotes in a path",
    words: [aDocument('a "b" [quote 1].md')],
    text: '[document "a \\"b\\" \\u005bquote 1\\u005d.md"]'
  },
  {
    when: "a chip within what looks like a document",
    words: ['[document "a', aQuote("one"), '.md"]'],
    text: '[document "a[quote 1].md"]'
  }
])("sends $when, and reads the same back", ({ words, text }) => {
  const sent = chipTextOf(words)
  expect(sent.text).toBe(text)
  expect(chipWordsOf(sent.text, sent.notes)).toEqual({ words, otherNotes: [] })
})

it("takes for text what names nothing, and a file for its name", () => {
  // One note is given, so "quote 2" points past the end of the list. The note is then named by
  // nothing and comes back among the others.
  const text = '[quote 2] [document "../secret.md"] [document "folder"]'
  expect(chipWordsOf(text, [aNote("one")])).toEqual({ words: [text], otherNotes: [aNote("one")] })
  // A file has no token. Its quoted name merges with the text on both sides, so reading it back
  // could only give text.
  const file: ChipSource = { kind: "file", name: "plan.md" }
  expect(chipTextOf(["See ", file, "."]).text).toBe('See "plan.md".')
})

it("brings a message back into the composer as it was", () => {
  const words: MessageWords = ["Is ", aQuote("so"), " right, or ", aQuote("not"), "?"]
  const { text, notes } = chipTextOf(words)
  expect(wordsOfMessage(messageOfSent(text, notes))).toEqual(words)
  // The text names no quote here, so the chip and its note are put in front of it: the chip, then
  // "No. " joined to "Now?" in one run. The space after the chip returns when the words are read.
  const noted = messageOfSent("Now?", [{ ...aNote("so"), note: "No." }])
  expect(wordsOfMessage(noted)).toEqual([aQuote("so"), " No. Now?"])
})

it("copies a message as its author reads it", () => {
  const { words } = chipWordsOf('Is [quote 1] in [document "bots/oska/plan.md"]?', [
    aNote("so\nit")
  ])
  expect(wordsText(words)).toBe("Is “so it” in bots/oska/plan.md?")
})

it("reads 100,000 brackets at once", () => {
  // An even run of 100,000 backslashes would leave the last token a chip, but with no notes it
  // names nothing, so the whole text must come back untouched. The time limit guards against
  // matching or counting that grows with the square of the length.
  const hostile = `${'[document "'.repeat(100_000)}${"\\".repeat(100_000)}[quote 1]`
  const begun = performance.now()
  expect(chipWordsOf(hostile, []).words).toEqual([hostile])
  expect(chipTextOf([hostile]).text.length).toBeGreaterThan(hostile.length)
  expect(performance.now() - begun).toBeLessThan(500)
})

// With 25 characters allowed, 24 are kept for the words. In the second row the last space is at
// 20, beyond 0.55 * 25 = 13.75, so the cut goes back to it and the comma is dropped. The long word
// has no space and is cut after 24.
it.each([
  ["short  and\nplain", "short and plain"],
  ["The stalls for June, which are let", "The stalls for June…"],
  ["Donaudampfschifffahrtsgesellschaft", "Donaudampfschifffahrtsge…"]
])("begins %j with %j", (passage, words) => {
  expect(firstWordsOf(passage, 25)).toBe(words)
})

/**
 * The slash node takes its attribute names from the composer's empty set, so each attribute that
 * chipAttrs fills in exists here too.
 */
const schema = new Schema({
  nodes: {
    doc: { content: "line" },
    line: { content: "inline*" },
    text: { group: "inline" },
    slash: {
      inline: true,
      group: "inline",
      attrs: Object.fromEntries(
        Object.keys(EMPTY_SLASH_NODE_ATTRS).map((name) => [name, { default: "" }])
      )
    }
  }
})
/**
 * A chip takes up two positions, one for the node and one for the space behind it.
 */
const chip = (passage: string): Node[] => [
  schema.nodes.slash.create(chipAttrs({ kind: "quote", note: aNote(passage) })),
  typed(" ")
]
/**
 * Must stand above the tables of cases below, which call it through chip while the module loads.
 */
const typed = (words: string): Node => schema.text(words)
/**
 * A delay of -1 puts each transaction in an undo group of its own, even when two fall in the same
 * millisecond.
 */
const open = (...content: readonly (Node | Node[])[]) =>
  EditorState.create({
    doc: schema.nodes.doc.create(null, schema.nodes.line.create(null, content.flat())),
    plugins: [history({ newGroupDelay: -1 })]
  })
/** Chips as "*". */
const read = ({ doc }: Pick<EditorState, "doc">) => doc.textBetween(0, doc.content.size, "\n", "*")

it.each([
  { when: "at the start", content: [chip("a"), typed("and so on")], left: "and so on" },
  { when: "in a sentence", content: [typed("see "), chip("a"), typed("now")], left: "see now" },
  { when: "behind a word", content: [typed("see"), chip("a"), typed("now")], left: "see now" }
])("takes a chip out $when", ({ content, left }) => {
  // The chip's space goes with it after "see ", but stays when the chip stood right behind "see",
  // or the words would run together.
  const state = open(...content)
  const after = state.apply(removeChip(state, chipsIn(state.doc)[0]!.pos))
  expect(read(after)).toBe(left)
  expect(removedChips(state.doc, after.doc)).toEqual([aQuote("a")])
})

it("leaves no space between a chip and a comma, and tells of one of two equal chips", () => {
  const state = open(chip("a"), typed(", "), chip("a"))
  expect(read(state)).toBe("* , * ")
  // The second call has to give null, since the plugin appends transactions until there is nothing
  // more to do.
  const after = state.apply(dropSpacesBeforePunctuation(state)!)
  expect(read(after)).toBe("*, * ")
  expect(dropSpacesBeforePunctuation(after)).toBeNull()
  // The two chips have equal contents, so removedChips has to count them; asking only whether such
  // a chip is still there would report none.
  const one = after.apply(removeChip(after, chipsIn(after.doc)[1]!.pos))
  expect(removedChips(after.doc, one.doc)).toHaveLength(1)
})

it("puts a chip behind the word that the caret is in", () => {
  const { doc } = open(typed("half a word"))
  // Position 1 is before the "h", so 3 lies within "half" and moves to its end at 5. Position 6 is
  // already between words and stays, as does a real selection.
  const rangeAt = (from: number, to = from) => chipRangeOf(TextSelection.create(doc, from, to))
  expect(rangeAt(3)).toEqual({ from: 5, to: 5 })
  expect(rangeAt(6)).toEqual({ from: 6, to: 6 })
  expect(rangeAt(2, 4)).toEqual({ from: 2, to: 4 })
})

it("follows new chips, and takes none for new that an undo brings back", () => {
  let state = open(typed("so "), chip("old"))
  let positions: readonly number[] = []
  // Does what the plugin's state does: every transaction, the undo included, has to pass through
  // here or the positions go stale.
  const apply = (tr: Transaction): void => {
    positions = newChipPositions(tr, positions)
    state = state.apply(tr)
  }
  const old = chipsIn(state.doc)[0]!
  // The old chip stands at 4 and moves to 5. It must not be listed, though the inserted one is
  // equal to it.
  apply(state.tr.insert(1, old.node))
  expect(positions).toEqual([1])
  apply(state.tr.insertText("x", 1))
  expect(positions).toEqual([2])
  expect(
    chipBeforeCaret(state.apply(state.tr.setSelection(TextSelection.create(state.doc, 3))))
  ).toBe(2)
  // Removing the chip empties the list, and the undo brings back the chip but not its place in the
  // list.
  apply(removeChip(state, 2))
  undo(state, apply)
  expect(chipsIn(state.doc)).toHaveLength(2)
  expect(positions).toEqual([])
})
