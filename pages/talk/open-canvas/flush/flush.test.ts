/*
 * Checks the three ways of saving an open editor: for a folder, before an action on a deck, and
 * before a chat message. The first two run against fake editors that are either clean or hold
 * changes. The last gets bare `flush` functions and a fake clock, so that its time limit passes
 * without real waiting.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { PresentationEditorHandle, PresentationSaveResult } from "./canvaEditors.ts"
import { flushCanvaEditorBeforeChat } from "./flushCanvaEditorBeforeChat.ts"
import { flushFolderEditor } from "./flushFolderEditor.ts"
import { flushPresentationBeforeCanvaAction } from "./flushPresentationBeforeCanvaAction.ts"

const saved: PresentationSaveResult = { status: "saved", canvas: { id: "deck", version: 2 } }
const failed = (code: string): PresentationSaveResult => ({ status: "failed", code })

/** A deck with changes. Unless it is saved, it keeps them. */
function aDeck(result: PresentationSaveResult, isSavedByOthers = false): PresentationEditorHandle {
  // Each deck has its own flag, which only `flush` can clear. With `isSavedByOthers` the result is
  // still a failure, yet the deck is clean afterwards.
  let isDirty = true
  return {
    isDirty: () => isDirty,
    flush: async () => {
      isDirty = result.status !== "saved" && !isSavedByOthers
      return result
    }
  }
}

/** Saving what has no changes fails the test. */
const clean = {
  isDirty: () => false,
  flush: () => Promise.reject(new Error("There was nothing to save"))
}

// An editor without a controller counts as saved. The two kinds report differently: a presentation
// by its status, a document by a plain boolean.
it("saves only what has changes", async () => {
  const flushed = await Promise.all([
    flushFolderEditor({ type: "presentation" }),
    flushFolderEditor({ type: "presentation", controller: clean }),
    flushFolderEditor({ type: "document", controller: clean }),
    flushFolderEditor({ type: "presentation", controller: aDeck(saved) }),
    flushFolderEditor({ type: "presentation", controller: aDeck(failed("unavailable")) }),
    flushFolderEditor({
      type: "document",
      controller: { isDirty: () => true, flush: async () => false }
    })
  ])
  expect(flushed).toEqual([true, true, true, true, false, false])
})

const blocked = (message: string | null) => ({ status: "blocked", message })

// The outcome depends on the state after the flush as well as on its result. "request-failed" lets
// the action run because the deck is no longer dirty, while "unavailable" leaves it dirty and
// blocks. Codes without a message of their own get the general one.
it.each([
  { when: "there are no changes", deck: clean, result: { status: "saved" } },
  { when: "it is saved", deck: aDeck(saved), result: { status: "saved" } },
  {
    when: "something else has saved it",
    deck: aDeck(failed("request-failed"), true),
    result: { status: "saved" }
  },
  {
    when: "the editor is broken",
    deck: aDeck(failed("editor-crashed")),
    result: blocked("canvas.presentation.editor_crashed")
  },
  {
    when: "it is too large",
    deck: aDeck(failed("too-large")),
    result: blocked("canvas.presentation.save_blocked_too_large")
  },
  {
    when: "the service is away",
    deck: aDeck(failed("unavailable")),
    result: blocked("canvas.presentation.save_blocked")
  },
  {
    when: "nobody asked for the action",
    deck: aDeck(failed("too-large")),
    isAutomatic: true,
    result: blocked(null)
  }
])("lets an action on a deck run or not when $when", async ({ deck, isAutomatic, result }) => {
  // Only the last case is automatic. It fails with "too-large" like an earlier one, so the null
  // message can only come from `isAutomatic`.
  const action = { controller: deck, isAutomatic: isAutomatic ?? false }
  expect(await flushPresentationBeforeCanvaAction(action)).toEqual(result)
})

// Has to be in place before `flushCanvaEditorBeforeChat` sets its timer, or advancing the clock
// would not reach it.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const before = (flush: () => Promise<boolean>) =>
  flushCanvaEditorBeforeChat({ flush, timeoutMs: 3000 })

it("lets a message wait for the open document, but not for long", async () => {
  expect(await before(async () => true)).toBe("saved")
  expect(await before(async () => false)).toBe("unsaved")
  // A rejected save must not reject the flush too, since the message goes out either way.
  expect(await before(() => Promise.reject(new Error("Offline")))).toBe("unsaved")
  const save = Promise.withResolvers<boolean>()
  const late = before(() => save.promise)
  // The clock reaches the limit while the save is still open. Resolving it with true afterwards no
  // longer changes the answer.
  await vi.advanceTimersByTimeAsync(3000)
  save.resolve(true)
  expect(await late).toBe("unsaved")
  // Holds for all four calls: neither a save that settles early nor one that runs out of time may
  // leave a timer behind.
  expect(vi.getTimerCount()).toBe(0)
})
