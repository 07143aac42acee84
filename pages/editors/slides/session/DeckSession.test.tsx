/*
 * Runs a real DeckSession against a worker that is only an EventTarget in the same thread, and
 * checks what the session sends, keeps and reports. Each test calls open(), which hands over the
 * session, the list of intents that have reached the worker, and the worker itself. Requests enter
 * through postMessage, are answered from a few local values, and come back as message events. Most
 * tests judge the session by the order of that list, so it matters that an intent is recorded
 * before its outcome is decided.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import type { EditorRequest } from "#shared/records/presentations/editorMessages.ts"
import type { PresentationIntent } from "#shared/records/presentations/PresentationIntent.ts"
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { installTelemetrySink, type TelemetryReport } from "../../../base/telemetry/index.ts"
import { DeckSession } from "./DeckSession.ts"

const aBox = (elementId: string, text: string, shapeStyle = {}) => {
  const target = { elementId, paragraphId: `${elementId}:0` }
  const paragraph = { target, text, align: "left", bulleted: false, runs: [] }
  return { elementId, nodeId: "2", groupId: null, shapeStyle, textParagraphs: [paragraph] }
}

/** A session of one slide, whose worker puts boxes and words on it and has no room for others. */
async function open() {
  // Replaced and not appended to, so the slide has at most one box beside "old".
  let added: ReturnType<typeof aBox>[] = []
  const worker = new EventTarget()
  const sent: PresentationIntent[] = []
  const slide = () => {
    const elements: unknown = [aBox("old", ""), ...added]
    return { slideId: "a", slideNumber: 1, notes: "", elements } as SlideState
  }
  const apply = (intent: PresentationIntent) => {
    sent.push(intent)
    // Refused intents are in the list as well, because they were pushed above.
    if (intent.kind === "slide.notes") return { outcome: "deck-full" }
    if (intent.kind === "shape.addTextBox") added = [aBox("new", "")]
    if (intent.kind === "shape.style") added = [aBox("new", "", intent.patch)]
    if (intent.kind === "text.seedParagraph") {
      // "words" has 5 characters and is taken. "too many words" has 14 and is refused, which
      // leaves the box empty in the deck.
      if (intent.text.length > 10) return { outcome: "deck-full" }
      added = [aBox("new", intent.text)]
    }
    // Intents without a branch above, such as shape.order and history.undo, are committed too and
    // leave the boxes as they were.
    const change = { slideIds: ["a"], slides: [slide()], redrawnSlideIds: ["a"], drawing: null }
    return { outcome: "committed", undo: true, redo: false, ...change }
  }
  const answer = (request: EditorRequest) => {
    if (request.kind === "applyIntent") return apply(request.intent)
    // The drawing carries the number of intents received so far, so a test can tell when it was
    // made.
    if (request.kind !== "open") return { svg: `<svg>${sent.length}</svg>` }
    // No undo is offered here. A test that steps back in the deck must first commit something, or
    // stepHistory returns false.
    return { state: { slides: [slide()], hasProtectedFonts: false }, drawing: null }
  }
  const postMessage = (request: EditorRequest): void => {
    const { id, kind } = request
    const data = { id, status: "success", media: [], value: { kind, ...answer(request) } }
    // The intent is already recorded when postMessage returns. Only the answer waits for a
    // microtask.
    queueMicrotask(() => worker.dispatchEvent(new MessageEvent("message", { data })))
  }
  const session = new DeckSession({
    isReadOnly: false,
    onChange: () => {},
    start: () => Object.assign(worker, { postMessage, terminate() {} }) as unknown as Worker
  })
  // Registered before the deck is opened, so that the session also ends when opening fails.
  onTestFinished(() => session.end())
  await session.open(new Uint8Array(1), 1)
  session.interaction.showSlide("a")
  return { session, sent, worker }
}

const bounds = { x: 0, y: 0, width: 9, height: 9 }
const red = { fill: { kind: "solid", color: { kind: "srgb", hex: "FF0000" } } } as const

it.each([
  { typed: "", last: "shape.deleteEmptyTextBox", what: "takes an empty one away" },
  { typed: "", patch: red, last: "shape.style", what: "keeps one that can be seen" },
  { typed: "words", last: "text.seedParagraph", what: "keeps one with words" },
  { typed: "too many words", last: "text.seedParagraph", what: "keeps one for refused words" }
])("$what when somebody leaves a new text box", async ({ typed, patch, last }) => {
  const { session, sent } = await open()
  await session.interaction.insertElement({ kind: "shape.addTextBox", bounds })
  session.texts.write(typed, typed.length, typed.length)
  const target = { slideId: "a", slideNumber: 1, elementId: "new" }
  if (patch) await session.applyIntent({ kind: "shape.style", target, patch })
  // It is only moved.
  await session.texts.settle()
  // Selecting the box itself doesn't count as leaving it, so it must still be there.
  session.interaction.selectElements(["new"])
  expect(sent.at(-1)?.kind).not.toBe("shape.deleteEmptyTextBox")
  session.interaction.clearSelection()
  // Three of the four cases expect that nothing more is sent, which leaves no event to wait for.
  // The pause gives a late deletion time to show up.
  await new Promise((resolve) => setTimeout(resolve, 10))
  expect(sent.at(-1)?.kind).toBe(last)
})

it("draws an open text again after each change of the deck", async () => {
  const { session } = await open()
  const [slide] = session.slides()
  session.texts.begin(slide!, (slide!.elements[0] as ElementState).textParagraphs[0]!, 0)
  const target = { slideId: "a", slideNumber: 1, elementId: "old" }
  await session.applyIntent({ kind: "shape.order", target, order: "front" })
  // The order change is the first intent, so a preview asked for after it reads 1, and an earlier
  // one 0. Applying the intent doesn't wait for the preview.
  await vi.waitFor(() => expect(session.texts.getSnapshot().preview?.svg).toBe("<svg>1</svg>"))
})

it("can bring back a text that was taken back on the way to older steps", async () => {
  const { session, sent } = await open()
  const [slide] = session.slides()
  const element = slide!.elements[0] as ElementState
  const target = { slideId: "a", slideNumber: 1, elementId: "old" }
  await session.applyIntent({ kind: "shape.order", target, order: "front" })
  session.texts.begin(slide!, element.textParagraphs[0]!, 0)
  session.texts.write("words", 5, 5)
  // The open text takes this step itself, so the worker still has only the order change.
  session.stepHistory("undo")
  expect(sent).toHaveLength(1)
  session.stepHistory("undo")
  await vi.waitFor(() => expect(sent).toHaveLength(4))
  // The second step finds nothing left in the text. It gives the deck the words again and takes
  // them back there, then takes back the order change: one intent before, three more, four in all.
  expect(sent.slice(1)).toMatchObject([
    { kind: "text.seedParagraph", text: "words" },
    { kind: "history.undo" },
    { kind: "history.undo" }
  ])
})

it("takes back one older step when all that was typed is gone again", async () => {
  const { session, sent } = await open()
  const [slide] = session.slides()
  const target = { slideId: "a", slideNumber: 1, elementId: "old" }
  await session.applyIntent({ kind: "shape.order", target, order: "front" })
  session.texts.begin(slide!, (slide!.elements[0] as ElementState).textParagraphs[0]!, 0)
  session.texts.write("words", 5, 5)
  session.texts.write("", 0, 0)
  // Runs until the text has no step of its own left.
  while (session.texts.undo());
  session.stepHistory("undo")
  await vi.waitFor(() => expect(session.isBusy).toBe(false))
  // The deck has the empty text already. Sending it, or a second undo for it, would take back one
  // step too many.
  expect(sent.slice(1)).toEqual([{ kind: "history.undo" }])
})

it("keeps notes that are being typed, and those that the deck has refused", async () => {
  const { session } = await open()
  session.notes.write("a", "Breathe")
  const intent = { kind: "slide.notes", slideId: "a", text: "Breathe" }
  expect(session.unsavedChanges()).toEqual([intent])
  expect(await session.notes.commit()).toBe("deck-full")
  expect(session.unsavedChanges()).toEqual([intent])
  expect(session.isDirty()).toBe(true)
  // As the deck has them.
  session.notes.write("a", "")
  // The worker refuses all notes, so this outcome shows that it wasn't asked: the session compares
  // the text with the slide's notes first.
  expect(await session.notes.commit()).toBe("committed")
  expect(session.isDirty()).toBe(false)
})

it("reports that its worker has ended, and no word of the deck", async () => {
  const reports: TelemetryReport[] = []
  onTestFinished(
    installTelemetrySink({ report: (report) => reports.push(report), track: () => {} })
  )
  const { session, worker } = await open()
  worker.dispatchEvent(new ErrorEvent("error", { message: "Out of memory" }))
  // Listeners run within dispatchEvent, so nothing is awaited. A worker that ended before the deck
  // was open would give "failed" instead.
  expect(session.getSnapshot().kind).toBe("crashed")
  // Compares the whole list, so a second report or one more field, such as a slide's text, fails
  // the test.
  expect(reports.map(({ fields }) => fields["extra"])).toEqual([
    {
      error_code: "worker-failed",
      error_message: "The editor has stopped",
      worker_failure: "Out of memory"
    }
  ])
})
