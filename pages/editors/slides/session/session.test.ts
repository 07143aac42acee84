/*
 * Checks the parts of a deck session without a real worker or service: the order of queued
 * changes, how the store merges changes and late drawings, when a silent worker is given up, and
 * which kept changes a stored file lacks. Promises that are settled by hand, fake timers and small
 * blobs set the order of events, so no test waits for real time.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import type { StateChange } from "#shared/records/presentations/editorMessages.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { DeckStore } from "./DeckStore.ts"
import { IntentQueue } from "./IntentQueue.ts"
import { digestOf, findMissing } from "./KeptDeck.ts"
import { PresentationEditorClient } from "./PresentationEditorClient.ts"

/**
 * Only the two fields that these tests compare are there. The cast hides that the rest of a slide
 * is absent.
 */
const aSlide = (slideId: string, slideNumber: number) => ({ slideId, slideNumber }) as SlideState

it("sends changes one after the other, and goes on behind one that fails", async () => {
  const sent: string[] = []
  const answers = [Promise.withResolvers<"committed">(), Promise.withResolvers<"committed">()]
  // `push` returns the new length, so the first change sent gets answer 0 and the second gets
  // answer 1.
  const queue = new IntentQueue(
    ({ kind }) => answers[sent.push(kind) - 1]!.promise,
    () => true
  )
  const undone = queue.applyIntent({ kind: "history.undo" })
  const redone = queue.applyIntent({ kind: "history.redo" })
  // The queue sends from a `then`, even when it is empty. One microtask is enough for the first
  // change to go out, while the second still waits for its answer.
  await Promise.resolve()
  expect(sent).toEqual(["history.undo"])
  answers[0]!.reject(new Error("no"))
  await expect(undone).rejects.toThrow("no")
  // The count has gone from 2 to 1: the failed change was taken off before its caller heard of it,
  // and the second is still open.
  expect(queue.isBusy).toBe(true)
  answers[1]!.resolve("committed")
  expect(await redone).toBe("committed")
  expect(sent).toEqual(["history.undo", "history.redo"])
  expect(queue.isBusy).toBe(false)
})

it("keeps slides that stay the same, and the last drawing of one that has to be drawn again", () => {
  const [a, b] = [aSlide("a", 1), aSlide("b", 2)]
  const deck = new DeckStore({
    state: { slides: [a, b], undo: false, redo: false, hasProtectedFonts: false },
    drawing: { slideId: "a", svg: "<old/>" }
  })
  // Only the new slide "c" comes in full. "a" and "b" are named by their ids alone, so the store
  // has to keep them and give them the numbers 2 and 3 from their places.
  const change: StateChange = {
    slideIds: ["c", "a", "b"],
    slides: [aSlide("c", 1)],
    redrawnSlideIds: ["a"],
    drawing: { slideId: "c", svg: "<new/>" },
    undo: true,
    redo: false
  }
  deck.take(change)
  const { slides, undo } = deck.getSnapshot()
  expect(slides.map(({ slideId, slideNumber }) => [slideId, slideNumber])).toEqual([
    ["c", 1],
    ["a", 2],
    ["b", 3]
  ])
  expect(undo).toBe(true)
  expect(deck.drawingOf("a")).toEqual({ svg: "<old/>", isCurrent: false })
  expect(deck.drawingOf("c")).toEqual({ svg: "<new/>", isCurrent: true })
  // "a" is no longer among the ids, so its drawing has to go with it.
  deck.take({ ...change, slideIds: ["c", "b"], slides: [], redrawnSlideIds: [] })
  expect(deck.drawingOf("a")).toBeUndefined()
})

it("shows no slide as it was before a change, however late it was drawn", () => {
  const slides = [aSlide("a", 1), aSlide("b", 2)]
  const state = { slides, undo: false, redo: false, hasProtectedFonts: false }
  const deck = new DeckStore({ state, drawing: { slideId: "a", svg: "<old/>" } })
  // Taken before the change, as by somebody who asks for drawings and gets them only after the
  // deck has moved on.
  const { revision } = deck.getSnapshot()
  const changed = [aSlide("a", 1), aSlide("b", 2)]
  const drawing = { slideId: "a", svg: "<new/>" }
  const slideIds = ["a", "b"]
  const change = { slideIds, slides: changed, redrawnSlideIds: slideIds, drawing }
  deck.take({ ...change, undo: true, redo: false })
  const late = slideIds.map((slideId) => ({ slideId, svg: "<old/>" }))
  // Late drawings must not bring back the old slides or replace the newer drawing of "a". For "b",
  // which has none yet, the old one is better than nothing, but isn't current.
  deck.takeDrawings(slides, late, revision)
  expect(deck.getSnapshot().slides[0]).toBe(changed[0])
  expect(deck.drawingOf("a")).toEqual({ svg: "<new/>", isCurrent: true })
  expect(deck.drawingOf("b")).toEqual({ svg: "<old/>", isCurrent: false })
  // The change has raised the revision by one, so under that number the drawing of "b" counts as
  // current.
  deck.takeDrawings(slides, late, revision + 1)
  expect(deck.drawingOf("b")?.isCurrent).toBe(true)
})

it("gives a worker up that doesn't answer, and not one that nobody asks", async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const worker = Object.assign(new EventTarget(), { postMessage: () => {}, terminate: vi.fn() })
  const crashes: unknown[] = []
  const client = new PresentationEditorClient({
    onMedia: () => {},
    onCrash: ({ workerFailure }) => crashes.push(workerFailure),
    start: () => worker as unknown as Worker
  })
  // Sixty looks pass with nothing asked, and the silence stays at zero.
  vi.advanceTimersByTime(600_000)
  expect(crashes).toEqual([])
  const asked = client.ask("serialize", {})
  // The sixth look after the request comes at 60 seconds, so 70 are enough.
  vi.advanceTimersByTime(70_000)
  await expect(asked).rejects.toThrow("The editor has stopped")
  expect(crashes).toEqual(["It doesn't answer"])
  expect(worker.terminate).toHaveBeenCalledOnce()
})

it("finds what the service lacks of changes that were kept, or that somebody else has changed the deck", async () => {
  const own = new Blob(["a save whose answer was lost"])
  const changes = [{ kind: "history.undo" }, { kind: "history.redo" }] as const
  const kept = {
    versionId: "1",
    pptx: new Blob(["before"]),
    changedAt: 0,
    sent: [{ digest: await digestOf(own), changeCount: 1 }],
    changes
  }
  // Three cases: the same version lacks all changes; a newer one with the digest of the sent file
  // lacks those after its `changeCount` of 1; an unknown file gives null.
  const find = (versionId: string, pptx: Blob) =>
    findMissing(kept, { pptx, version: { versionId } })
  expect(await find("1", kept.pptx)).toEqual(changes)
  expect(await find("2", own)).toEqual([changes[1]])
  expect(await find("2", new Blob(["somebody else's"]))).toBeNull()
})
