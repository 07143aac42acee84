import { expect, it } from "vitest"
import type { StateChange } from "#shared/records/presentations/editorMessages.ts"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { DeckStore } from "./DeckStore.ts"
import { IntentQueue } from "./IntentQueue.ts"

const aSlide = (slideId: string, slideNumber: number) => ({ slideId, slideNumber }) as SlideState

it("sends changes one after the other, and goes on behind one that fails", async () => {
  const sent: string[] = []
  const answers = [Promise.withResolvers<"committed">(), Promise.withResolvers<"committed">()]
  const queue = new IntentQueue(
    ({ kind }) => answers[sent.push(kind) - 1]!.promise,
    () => true
  )
  const undone = queue.applyIntent({ kind: "history.undo" })
  const redone = queue.applyIntent({ kind: "history.redo" })
  await Promise.resolve()
  expect(sent).toEqual(["history.undo"])
  answers[0]!.reject(new Error("no"))
  await expect(undone).rejects.toThrow("no")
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
  deck.take({ ...change, slideIds: ["c", "b"], slides: [], redrawnSlideIds: [] })
  expect(deck.drawingOf("a")).toBeUndefined()
})
