/*
 * Covers drafts from the pure rules up to the store that applies them. The first tests feed single
 * states to the functions for line endings, edits and saves. The last two drive `FileDrafts` over
 * entries kept in memory, once through overlapping saves and once through a second store that
 * loads what the first one left.
 */
import { describe, expect, it, vi } from "vitest"
import { keepInMemory } from "../../../service/kept/index.ts"
import { editDraft, isSavedByItself, settleDraft, type FileDraft } from "./FileDraft.ts"
import { FileDrafts } from "./FileDrafts.ts"
import { hasEditableLineEndings } from "./hasEditableLineEndings.ts"

// Mixed endings fail in either order. In the last row the first CR is followed by another CR, not
// by LF, which already rules the text out.
it.each([
  ["", true],
  ["one\r\ntwo\r\n", true],
  ["one\ntwo", true],
  ["one\rtwo", false],
  ["one\r\ntwo\n", false],
  ["one\ntwo\r\n", false],
  ["one\r\r\n", false]
])("edits %j: %s", (text, isEditable) => {
  expect(hasEditableLineEndings(text)).toBe(isEditable)
})

describe("an edit", () => {
  // The byte order mark is in the file but not in the typed "plan", and the two must still count
  // as equal. In the last row the text matches as well, but the base "0" is not the file's digest
  // "1", so the draft stays.
  const file = { text: "\uFEFFplan", digest: "1" }
  it.each<{ when: string; draft?: FileDraft; text: string; isSaving?: true; next: object | null }>([
    { when: "begins a draft", text: "plans", next: { text: "plans", baseDigest: "1" } },
    { when: "that takes back the last one ends it", text: "plan", next: null },
    {
      when: "back to a file that is being saved stays",
      draft: { text: "plans", baseDigest: "1" },
      text: "plan",
      isSaving: true,
      next: { text: "plan", baseDigest: "1" }
    },
    {
      when: "tries again after a failure",
      draft: { text: "plans", baseDigest: "1", failed: true },
      text: "plans!",
      next: { text: "plans!", baseDigest: "1" }
    },
    {
      when: "leaves a conflict and a pause as they are",
      draft: { text: "x", baseDigest: "0", conflictDigest: "1", paused: true },
      text: "plan",
      next: { text: "plan", baseDigest: "0", conflictDigest: "1", paused: true }
    }
  ])("$when", ({ draft, text, isSaving = false, next }) => {
    expect(editDraft(draft, file, text, isSaving)).toEqual(next)
  })
})

// A conflict digest of null still blocks saving: it means the file is gone, while undefined means
// no conflict.
it.each<[Partial<FileDraft>, boolean]>([
  [{}, true],
  [{ saved: true }, false],
  [{ failed: true }, false],
  [{ paused: true }, false],
  [{ conflictDigest: null }, false]
])("a draft with %j saves itself: %s", (marks, isSaved) => {
  const draft = { text: "a", baseDigest: "1", ...marks }
  expect(isSavedByItself(draft, false)).toBe(isSaved)
  // A shown conflict holds back even a draft with no marks.
  expect(isSavedByItself(draft, true)).toBe(false)
})

describe("a save", () => {
  // The `text` of each row is what was saved. With "old" the draft has moved on to "new", so its
  // base becomes "2" but it is not marked as saved.
  const draft = { text: "new", baseDigest: "1" }
  it.each([
    {
      text: "new",
      outcome: { type: "saved", digest: "2" },
      next: { baseDigest: "2", saved: true }
    },
    { text: "old", outcome: { type: "saved", digest: "2" }, next: { baseDigest: "2" } },
    { text: "new", outcome: { type: "conflict", digest: null }, next: { conflictDigest: null } },
    { text: "new", outcome: { type: "failed" }, next: { failed: true } }
  ] as const)("of $text that is $outcome.type", ({ text, outcome, next }) => {
    expect(settleDraft(draft, text, outcome)).toEqual({ ...draft, ...next })
  })
})

it("saves on from what it has saved, and keeps what was typed meanwhile", async () => {
  const drafts = new FileDrafts(keepInMemory())
  drafts.set("plan", { text: "a", baseDigest: "1" })
  // Holding the answer back keeps the first save open while the test saves again and types.
  const answer = Promise.withResolvers<{ type: "saved"; digest: string }>()
  const save = vi.fn(() => answer.promise)
  const saving = drafts.save("plan", save)
  // The key is still being saved, so this gives null and does not reach `save`.
  expect(await drafts.save("plan", save)).toBeNull()
  drafts.set("plan", { text: "ab", baseDigest: "1" })
  answer.resolve({ type: "saved", digest: "2" })
  await saving
  // The typed "ab" survives, now based on the "2" that the save of "a" returned.
  expect(drafts.get("plan")).toEqual({ text: "ab", baseDigest: "2" })
  // Whoever follows the file may hear of the old one once more.
  expect(drafts.isOutdated("plan", "1")).toBe(true)
  // The promise is already settled, so this save gets "2" again; what matters is that it was asked
  // with base "2".
  await drafts.save("plan", save)
  expect(save.mock.calls).toEqual([
    ["a", "1"],
    ["ab", "2"]
  ])
})

it("keeps on the disk what no file holds, until somebody asks for it", async () => {
  const entries = keepInMemory<FileDraft>()
  const drafts = new FileDrafts(entries)
  drafts.set("typed", { text: "a", baseDigest: "1" })
  drafts.set("met another", { text: "b", baseDigest: "1" })
  drafts.set("saved", { text: "c", baseDigest: "1" })
  await drafts.save("met another", async () => ({ type: "conflict", digest: "2" }))
  await drafts.save("saved", async () => ({ type: "saved", digest: "2" }))
  // The conflict stays stored because its text is in no file; the saved draft is forgotten.
  expect(entries.find().map(([key]) => key)).toEqual(["typed", "met another"])

  const next = new FileDrafts(entries)
  // The constructor starts loading without waiting, so the drafts are there only after this.
  await next.loaded
  expect(next.get("typed")).toEqual({ text: "a", baseDigest: "1", paused: true })
  expect(next.get("met another")).toMatchObject({ conflictDigest: "2", paused: true })
})
