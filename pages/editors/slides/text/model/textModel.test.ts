/*
 * Checks the text model without drawing anything: how the change between two texts is found, how
 * it is written into draft runs, and how sessions and undo steps build on that. aParagraph makes
 * the state of a paragraph, and joinParagraphs turns it into the one that drafts are resolved
 * against. write flattens a draft into one string, so that a table of cases can state the expected
 * pieces in a line. The later cases open a session first and then hand a changed text to draftFor.
 */
import { expect, it } from "vitest"
import type { ParagraphState } from "#shared/records/presentations/PresentationState.ts"
import { draftFor, isEmptyDraft, pendingIntentOf } from "./draftFor.ts"
import { emptyDraftHistory, type InputKind, recordDraftHistory } from "./draftHistory.ts"
import { type DraftRun, initialRunsOf, splitDraftRun, styleOver } from "./draftRuns.ts"
import { joinParagraphs, unknownFormat } from "./EditedParagraph.ts"
import { diffText, resolveParagraphRewrite } from "./rewriteDraft.ts"
import { openTextSession, sessionAt, spanSession } from "./TextEditingSession.ts"

const slide = { slideId: "slide", slideNumber: 1 }

/** The second run of each is bold. */
function aParagraph(place: number, ...texts: readonly string[]): ParagraphState {
  // Counts on through the map: "ab" and "cd" start at 0 and 2.
  let start = 0
  const runs = texts.map((text, run) => {
    const own = { text, start, computed: { ...unknownFormat, bold: run === 1 } }
    start += text.length
    return own
  })
  // The place ends up in the id alone. Neighbours get numbers in a row, such as 3, 4 and 5.
  const target = { elementId: "box", paragraphId: `box:${place}` }
  return { target, text: texts.join(""), align: "left", bulleted: false, runs }
}

/**
 * Null passes through, so a refused text can be compared as well. JSON makes the breaks visible;
 * patches are left out.
 */
const write = (draft: readonly DraftRun[] | null): string | null =>
  draft &&
  draft.map(({ fromRunIndex, text }) => `${fromRunIndex}:${JSON.stringify(text)}`).join(" ")

// From "aaa" to "aa" the common start takes both letters of the shorter text, which leaves none
// for the common end, so the last a counts as removed. The smileys and the flags share the first
// half of a surrogate pair, and the start steps back over it: in "a🏳b" from 2 to 1.
it.each([
  ["aaa", "aa", { start: 2, removed: "a", inserted: "" }],
  ["aba", "abba", { start: 2, removed: "", inserted: "b" }],
  ["😀", "😁", { start: 0, removed: "😀", inserted: "😁" }],
  ["a🏳b", "a🏴b", { start: 1, removed: "🏳", inserted: "🏴" }]
])("finds what has changed between %s and %s", (before, after, change) => {
  expect(diffText(before, after)).toEqual(change)
})

// For "plain red" the common ends are "plain " and the last d, so "bol" gives way to "re". The
// second run held those letters and takes the new ones, and joining makes "re" and "d" one piece
// again. Breaks are pieces of their own, and an emptied paragraph keeps one empty run.
it.each([
  { typed: "plainly bold", draft: '0:"plainly " 1:"bold"', what: "at a seam" },
  { typed: "plain red", draft: '0:"plain " 1:"red"', what: "over a word" },
  { typed: "pla\nin\vbold", draft: '0:"pla" 0:"\\n" 0:"in" 0:"\\u000b" 1:"bold"', what: "breaks" },
  { typed: "", draft: '0:""', what: "nothing" },
  { typed: "plain \u0001bold", draft: null, what: "what no file can hold" }
])("writes $what as pieces of the runs that were there", ({ typed, draft }) => {
  const paragraph = joinParagraphs(slide, [aParagraph(0, "plain ", "bold")])
  expect(write(resolveParagraphRewrite(paragraph, initialRunsOf(paragraph), typed))).toBe(draft)
})

// The only run is a field. What is typed beside it stays a separate piece, although both come from
// run 0; what is typed into it becomes part of its piece.
it.each([
  { typed: "Page 12", draft: '0:"Page " 0:"12"', what: "before" },
  { typed: "12!", draft: '0:"12" 0:"!"', what: "behind" },
  { typed: "1-2", draft: '0:"1-2"', what: "into" }
])("leaves the slide's number alone when somebody types $what it", ({ typed, draft }) => {
  const { runs, ...paragraph } = aParagraph(0, "12")
  const number = joinParagraphs(slide, [{ ...paragraph, runs: [{ ...runs[0]!, isField: true }] }])
  // Each step starts from the draft of the one before: "Pa12" is compared with "P12", and its a
  // has to join the P and not the number.
  let written = initialRunsOf(number)
  // Letter by letter.
  for (const text of typed.startsWith("Page") ? ["P12", "Pa12", typed] : [typed]) {
    written = resolveParagraphRewrite(number, written, text)!
  }
  expect(write(written)).toBe(draft)
})

// The caret is at 4, behind "abcd". As long as nothing is typed there is nothing to send.
it("sends what differs from the paragraph, and says which runs will be drawn", () => {
  const session = openTextSession(joinParagraphs(slide, [aParagraph(2, "ab", "cd")]), 4)
  expect(pendingIntentOf(session)).toBeNull()
  const draft = draftFor({ ...session, text: "ab\ncd!" })!
  // Count and text are those of the paragraph before the change, though the new text has two
  // lines.
  expect(draft.intent).toMatchObject({ paragraphCount: 1, before: "abcd" })
  // The break is at 2, so the second line starts at 3, and the starts of its runs count from
  // there.
  expect(draft.drawn).toEqual([
    { start: 0, runStarts: [0] },
    { start: 3, runStarts: [0] }
  ])
  // Typing back to the old text leaves nothing to send, even by way of the longer draft.
  expect(isEmptyDraft(draftFor({ ...session, draftRuns: draft.runs, text: "abcd" })!.intent)).toBe(
    true
  )
})

it("gives a part of a text another look, and what is chosen at the caret to what is typed next", () => {
  const paragraph = joinParagraphs(slide, [aParagraph(0, "ab", "cd")])
  const { draftRuns } = openTextSession(paragraph, 0)
  const bold = splitDraftRun(paragraph, draftRuns, { start: 1, end: 4 }, { bold: true })
  // The range cuts the first run behind its a. "cd" is bold already and needs no patch.
  expect(bold).toEqual([
    { fromRunIndex: 0, text: "a" },
    { fromRunIndex: 0, text: "b", patch: { bold: true } },
    { fromRunIndex: 1, text: "cd" }
  ])
  expect(styleOver(paragraph, bold, { start: 1, end: 4 }).bold).toBe(true)
  // One letter that isn't bold makes the range mixed, which is null and not false.
  expect(styleOver(paragraph, bold, { start: 0, end: 4 }).bold).toBeNull()
  const typed = draftFor({ paragraph, draftRuns, text: "ab!cd", overrides: { italic: true } })
  // At the seam the new letter goes with the run before it, and only that letter gets the italic.
  expect(typed?.runs[1]).toEqual({ fromRunIndex: 0, text: "!", patch: { italic: true } })
})

it("goes on in the same look on the next line", () => {
  const paragraph = joinParagraphs(slide, [aParagraph(0, "bold")])
  const bold = { fromRunIndex: 0, text: "bold", patch: { bold: true } }
  const broken = resolveParagraphRewrite(paragraph, [bold], "bold\n")!
  // The break carries no patch, so the look of the x has to come from beyond it.
  expect(resolveParagraphRewrite(paragraph, broken, "bold\nx")).toEqual([
    bold,
    { fromRunIndex: 0, text: "\n" },
    { ...bold, text: "x" }
  ])
})

it("edits neighbours as one text, with what was typed in one of them and its history", () => {
  const [before, own, behind] = [aParagraph(3, "one"), aParagraph(4, "two"), aParagraph(5)]
  const opened = openTextSession(joinParagraphs(slide, [own]), 3)
  const draft = draftFor({ ...opened, text: "two!" })!
  const change = { anchor: 4, focus: 4, affinity: "upstream", text: "two!" } as const
  const typed = sessionAt(opened, { ...change, draftRuns: draft.runs })
  const { session, rebase } = spanSession(typed, slide, [before, own, behind])!
  // The caret was at 4, behind "two!". "one" and its break put 4 more characters before it, which
  // makes 8.
  expect([session.text, session.focus]).toEqual(["one\ntwo!\n", 8])
  expect(pendingIntentOf(session)).toMatchObject({ paragraphCount: 3, before: "one\ntwo\n" })
  // A state from before the typing can be moved into the joined text too, so that the history
  // still fits.
  expect(rebase(opened).text).toBe("one\ntwo\n")
  // The paragraph that is being edited has to be among those that are joined, and in the next case
  // there must be no gap between them.
  expect(spanSession(typed, slide, [before, behind])).toBeNull()
  expect(spanSession(typed, slide, [own, aParagraph(6, "far")])).toBeNull()
})

// Each change has its kind, the text after it and its time. Typing joins at 100 apart but not at
// 9000, a composition stays one step over that same gap, and isolated changes stay apart even at a
// distance of 1.
it.each<{ what: string; changes: readonly [InputKind, string, number][]; steps: number }>([
  {
    what: "typing without a pause",
    changes: [
      ["typing", "a", 0],
      ["typing", "ab", 100],
      ["typing", "abc", 200]
    ],
    steps: 1
  },
  {
    what: "typing after a while",
    changes: [
      ["typing", "a", 0],
      ["typing", "ab", 9000]
    ],
    steps: 2
  },
  {
    what: "typing, then deleting",
    changes: [
      ["typing", "a", 0],
      ["typing", "", 100]
    ],
    steps: 2
  },
  {
    what: "one long composition",
    changes: [
      ["composition", "か", 0],
      ["composition", "かな", 9000]
    ],
    steps: 1
  },
  {
    what: "joining paragraphs",
    changes: [
      ["isolated", "a", 0],
      ["isolated", "ab", 1]
    ],
    steps: 2
  }
])("takes back $what in $steps", ({ changes, steps }) => {
  let history = emptyDraftHistory()
  let text = ""
  for (const [kind, after, recordedAt] of changes) {
    // Only the number of steps is checked, so the runs and the caret can stay empty and at 0.
    const before = { text, draftRuns: [], anchor: 0, focus: 0 }
    history = recordDraftHistory(history, before, { kind, before: text, after, recordedAt })
    text = after
  }
  expect(history.past).toHaveLength(steps)
})
