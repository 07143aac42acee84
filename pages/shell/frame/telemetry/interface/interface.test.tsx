/*
 * Feeds synthetic key presses, clicks, event timings, paths and cached messages to the telemetry
 * helpers and compares what comes out. What they record goes through one sink, installed once for
 * all tests, into the list `told`. Each test gets a new form, composer observer and empty list
 * under fake timers, and the teardown stops, drains and runs out the timers before real time comes
 * back.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from "vitest"
import type { TelemetryRecord } from "#shared/desktop/telemetry/index.ts"
import { installTelemetrySink } from "../../../../base/telemetry/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { chatMessagesRead, pagedChatMessagesRead } from "../../../../talk/chat-data/index.ts"
import { markAttributes } from "./coldStart.ts"
import { drainComposer, latencyBucket, observeComposer } from "./composerLatency.ts"
import { describeTarget } from "./describeTarget.ts"
import { flushDroppedFrames } from "./droppedFrames.ts"
import { entryPageOfPath, sessionTurns } from "./sessions.ts"
import { recordSlowInteractions } from "./slowInteractions.ts"

/**
 * The sink looks this variable up at each record, so a test may put a new list here and go on
 * collecting.
 */
let told: TelemetryRecord["value"][] = []
let stopSink: () => void
beforeAll(() => {
  stopSink = installTelemetrySink({
    report() {},
    track() {},
    record: ({ value }) => told.push(value)
  })
})
afterAll(() => stopSink())

let form: HTMLFormElement
let editor: HTMLElement
let stopComposer: () => void
// The last input stands outside the form on purpose: keys pressed there must not count.
beforeEach(() => {
  vi.useFakeTimers()
  document.body.innerHTML = `<form data-composer="form"><i data-composer="idle"></i>
    <p data-composer="editor" contenteditable></p><button>Send</button></form><input>`
  form = document.querySelector("form")!
  editor = document.querySelector("p")!
  // The button submits by default, and a submit that nobody prevents would load another page in
  // the middle of a test.
  form.addEventListener("submit", (event) => event.preventDefault())
  stopComposer = observeComposer()
  told = []
})
afterEach(() => {
  stopComposer()
  drainComposer()
  // Pending timers have to run while the clock is still fake, or what they hold back could reach a
  // later test.
  vi.runAllTimers()
  vi.useRealTimers()
})

const press = (key: string, target: Element = editor, init: KeyboardEventInit = {}) =>
  target.dispatchEvent(new KeyboardEvent("keydown", { key, code: key, bubbles: true, ...init }))
/**
 * A detail of 0 is what browsers give a click that comes from the keyboard; a mouse gives 1 or
 * more.
 */
const click = (target: Element, detail: number) =>
  target.dispatchEvent(new MouseEvent("click", { detail, bubbles: true, cancelable: true }))
/** By metric, how often it was counted. */
const counted = (): Readonly<Record<string, number>> => {
  // Counts that wait for a timer of up to a second are in the list after this.
  vi.advanceTimersByTime(1000)
  return Object.fromEntries(told.map((value) => [value.name, "value" in value ? value.value : 0]))
}

it("counts keys in the composer, and the one that sends as that", () => {
  press("a")
  press("b")
  press("c", document.querySelector("input")!)
  press("Shift")
  press("Enter", editor, { ctrlKey: true })
  press("Enter")
  // The field presses the button for whoever presses Enter.
  click(form.querySelector("button")!, 0)
  // The 2 are a and b. The key c went to the outer input, Shift writes nothing, and both presses
  // of Enter with the click that follows give one message, not three.
  expect(counted()).toEqual({ "composer.input": 2, "composer.sent": 1 })
})

it("counts a message that is sent by a click, also after typing, and one that has to wait", () => {
  press("a")
  click(form.querySelector("button")!, 1)
  expect(counted()).toEqual({ "composer.input": 1, "composer.sent": 1 })
  // Without a new list the counts of the first click would show up again below.
  told = []
  // The form tells its state by this attribute: the same click now counts as queued instead of
  // sent.
  form.querySelector("i")!.dataset["composer"] = "answered"
  click(form.querySelector("button")!, 1)
  expect(counted()).toEqual({ "composer.queued": 1 })
})

// Three events share interaction 7. The click of 240 ms replaces the pointerdown of 208, the keyup
// of 240 is not longer and changes nothing, and the mouseover is left out in spite of its 900
// because its interaction is 0.
it("records a slow press once, with the longest of its events, and never its words", () => {
  document.body.innerHTML = `<a data-testid="row" role="option" title="Secret plans"><b>Secret</b></a>`
  const event = { processingStart: 110, processingEnd: 290, startTime: 100, interactionId: 7 }
  const target = document.querySelector("b")
  recordSlowInteractions([
    { ...event, name: "pointerdown", duration: 208, target },
    { ...event, name: "click", duration: 240, target },
    { ...event, name: "keyup", duration: 240, target },
    { ...event, name: "mouseover", duration: 900, target, interactionId: 0 }
  ] as unknown as PerformanceEventTiming[])
  const start = performance.timeOrigin + 100
  // From 100 to 110 is the input delay of 10, from 110 to 290 the processing of 180, and from 290
  // to the end at 340 the remaining 50. The name comes from the link around the pressed b element,
  // without its title. No navigation was followed, so there is no chat to tell of.
  expect(told).toEqual([
    {
      name: "click a[role=option][data-testid=row]",
      op: "ui.interaction.slow",
      start,
      end: start + 240,
      attributes: {
        "session.kind": "none",
        "session.turns": 0,
        "ui.input_delay_ms": 10,
        "ui.processing_ms": 180,
        "ui.presentation_delay_ms": 50
      }
    }
  ])
  expect(describeTarget(null)).toBe("unknown")
})

// Both sums are 0, so the flush returns before it records.
it("says nothing of frames when none was dropped", () => {
  flushDroppedFrames()
  expect(told).toEqual([])
})

// Empty pieces of a path are dropped, so a slash at the end changes nothing. Any further piece
// after the id makes it "other", except under code, which is decided by the first piece alone.
it.each([
  ["/chat", "new_chat"],
  ["/work/", "new_chat"],
  ["/work/0b7c7a52", "chat"],
  ["/work/projects", "other"],
  ["/work/temporary-chat", "other"],
  ["/chat/a/b", "other"],
  ["/code/project/session", "code"],
  ["/settings", "other"],
  ["/", "other"]
])("knows with which page the window began: %s", (path, page) => {
  expect(entryPageOfPath(path)).toBe(page)
})

it("counts the turns of a chat from what the page has read of it", () => {
  const whole = chatMessagesRead(procedureUtils, "whole").queryKey
  const paged = pagedChatMessagesRead(procedureUtils, "paged").queryKey
  const items = [{ turn: 3 }, { turn: 3 }, { turn: 4 }] as never
  queryClient.setQueryData(whole, { items })
  queryClient.setQueryData(paged, { pages: [{ items }], pageParams: [null] })
  // A whole chat counts distinct turns, here 3 and 4, which makes 2. A paged one may lack its
  // older pages, so the highest turn plus one is taken: 5. A chat with nothing in the cache, and
  // no chat, give 0.
  expect(["whole", "paged", "unread", null].map(sessionTurns)).toEqual([2, 5, 0, 0])
  queryClient.setQueryData(paged, { pages: [{ items: [] }], pageParams: [null] })
  expect(sessionTurns("paged")).toBe(0)
})

it("takes from a mark only texts that it knows", () => {
  // The others stand in for marks, too.
  vi.useFakeTimers({ toFake: ["setTimeout"] })
  const detail = { surface: "work", title: "Secret plans" }
  // The title must not get through, nor a detail that is no object.
  expect(markAttributes(performance.mark("a", { detail }))).toEqual({ surface: "work" })
  expect(markAttributes(performance.mark("a", { detail: "work" }))).toEqual({})
  expect(markAttributes(performance.measure("a"))).toEqual({})
  // Upper bounds belong to their bucket: 16 is still in the first, 17 in the next.
  expect([0, 16, 17, 1001].map(latencyBucket)).toEqual(["0_16", "0_16", "16_50", "over_1000"])
})
