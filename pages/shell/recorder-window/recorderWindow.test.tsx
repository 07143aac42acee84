/*
 * Runs RecorderApp in a browser against a RecorderAPI made by hand. openWindow mounts the app,
 * keeps the listeners that it registers and writes down the actions that it sends. The tests then
 * play the main process: they tell states, click, move the faked clock on and compare what was
 * heard with what is on the page. The limits come from UI_TIMING, so a changed duration there
 * needs no change here.
 */
import { beforeEach, expect, it, onTestFinished, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { RecorderAPI } from "#shared/desktop/recording/recorderAPI.ts"
import type { PillState, PromptContext } from "#shared/desktop/recording/states.ts"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { UI_TIMING } from "./PillStore.ts"
import { RecorderApp } from "./RecorderApp.tsx"

beforeEach(() => {
  // Only these two functions are faked. Intervals, animation frames and dates run on as usual, and
  // a timeout of the app fires only when a test advances the clock.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
  onTestFinished(() => void vi.useRealTimers())
})

/** The window beside a main process that tells states and hears actions. */
async function openWindow() {
  // An action and its arguments become one string: "start" with "b" is heard as "start b".
  const heard: string[] = []
  const listeners = new Map<string, (value: never) => void>()
  // Holds one listener for each name: a second subscription would replace the first. The function
  // given back ends the subscription, as the app expects of the real API.
  const follow = (name: string) => (listener: (value: never) => void) => {
    listeners.set(name, listener)
    return () => void listeners.delete(name)
  }
  const api: RecorderAPI = {
    sendAction: (...action) => void heard.push(action.join(" ")),
    onStateChange: follow("state"),
    onDurationUpdate: follow("duration"),
    onAudioLevels: follow("levels"),
    onPromptContext: follow("prompt"),
    onPromptMenuChange: follow("menu"),
    onRedesignChange: follow("redesign")
  }
  // The app has to be mounted before anything is told, because its listeners are registered by
  // then. Telling a name without a listener throws.
  await mount(<RecorderApp api={api} />)
  const tell = (name: string, value: unknown): void => listeners.get(name)!(value as never)
  return {
    heard,
    tell,
    show: (state: PillState) => tell("state", state),
    // The context goes first, so that the window knows what to ask about when the state turns to
    // "prompt".
    offer: (context: PromptContext) => {
      tell("prompt", context)
      tell("state", "prompt")
    }
  }
}

const aCall: PromptContext = { trigger: "mic", appName: "Zoom" }
/**
 * The same call, but with two meetings that it could belong to; their ids show which one was
 * chosen.
 */
const aDoubtfulCall: PromptContext = {
  ...aCall,
  offersMeetingChoices: true,
  meetingChoices: [
    { calendarEventId: "a", title: "Standup" },
    { calendarEventId: "b", title: "Planning" }
  ]
}
const anEvent: PromptContext = {
  trigger: "calendar",
  meeting: { title: "Standup", meetingProvider: null }
}

it.each<{ state: PillState; says: string; buttons: readonly string[] }>([
  { state: "starting", says: "Starting", buttons: [] },
  { state: "recording", says: "Recording", buttons: ["Pause", "End recording"] },
  { state: "paused", says: "Paused", buttons: ["Go on", "End recording"] },
  { state: "reconnecting", says: "Reconnecting", buttons: ["Pause", "End recording"] },
  {
    state: "live_transcript_unavailable",
    says: "No live transcript",
    buttons: ["Pause", "End recording"]
  },
  {
    state: "auto_end_confirmation",
    says: "Is the meeting over?",
    buttons: ["End recording", "Keep recording"]
  },
  { state: "saving", says: "Saving", buttons: [] },
  { state: "success", says: "Recorded", buttons: ["Close"] },
  { state: "audio_missing", says: "The others were not heard", buttons: ["Close"] },
  { state: "error", says: "The recording failed", buttons: ["Close"] }
])("shows $state, and what can be done then", async ({ state, says, buttons }) => {
  const { show } = await openWindow()
  show(state)
  await expect.element(page.getByText(says)).toBeVisible()
  // The names stand in the order of the page, with the aria-label before the text. The comparison
  // is of whole lists, so an additional button or another order fails as well.
  const names = page
    .getByRole("button")
    .elements()
    .map((button) => button.getAttribute("aria-label") ?? button.textContent)
  expect(names).toEqual(buttons)
})

it("says so while the others can't be heard", async () => {
  const { show, tell } = await openWindow()
  show("recording")
  // Null means that the others can't be heard, while [0] means that they are heard and silent. The
  // exact match below is needed because "Recording" is also the beginning of "Recording you
  // alone".
  tell("levels", { mic: [0.5], system: null })
  await expect.element(page.getByText("Recording you alone")).toBeVisible()
  tell("levels", { mic: [0.5], system: [0] })
  await expect.element(page.getByText("Recording", { exact: true })).toBeVisible()
})

it("opens the meeting by a click on its ground, and by none on a button or after a move", async () => {
  const { heard, show, tell } = await openWindow()
  show("recording")
  // 3661 seconds are 3600 + 60 + 1, shown as 01:01:01.
  tell("duration", 3661)
  await userEvent.click(page.getByText("01:01:01"))
  expect(heard).toEqual(["view_transcript"])
  await userEvent.click(page.getByRole("button", { name: "Pause" }))
  expect(heard).toEqual(["view_transcript", "pause"])
  const ground = page.getByText("01:01:01").element()
  // Events made by hand, because the test needs to set screenX itself. From 10 to 30 the pointer
  // moves by 20 pixels, which must not add an action to the two already heard.
  const press = (type: string, screenX: number) =>
    ground.dispatchEvent(new MouseEvent(type, { bubbles: true, screenX }))
  press("mousedown", 10)
  press("mouseup", 30)
  expect(heard).toHaveLength(2)
})

it.each([
  { what: "a call", context: aCall, ms: UI_TIMING.PROMPT_AUTO_DISMISS_MS },
  { what: "an event", context: anEvent, ms: UI_TIMING.CALENDAR_PROMPT_AUTO_DISMISS_MS }
])("takes the question about $what away when nobody answers", async ({ context, ms }) => {
  const { heard, offer } = await openWindow()
  offer(context)
  await expect.element(page.getByText("Record this meeting?")).toBeVisible()
  // One millisecond before the limit the question still stands. The next step adds that
  // millisecond and the time of the animation, after which exactly one action must have been
  // heard.
  vi.advanceTimersByTime(ms - 1)
  expect(page.getByText("Record this meeting?").query()).not.toBeNull()
  vi.advanceTimersByTime(1 + UI_TIMING.ANIMATION_MS)
  expect(heard).toEqual(["prompt_timeout"])
  // React may render after the timers have run, so the page is asked repeatedly until the question
  // is gone.
  await expect.poll(() => page.getByText("Record this meeting?").query()).toBeNull()
})

it("waits while somebody looks at the question's menu, and longer afterwards", async () => {
  const { heard, offer, tell } = await openWindow()
  offer(aDoubtfulCall)
  await userEvent.click(page.getByRole("button", { name: "Another meeting" }))
  tell("menu", true)
  // Ten times the longer limit passes with the menu open. That "prompt_timeout" is missing from
  // the list below shows that no time was counted meanwhile.
  vi.advanceTimersByTime(10 * UI_TIMING.CALENDAR_PROMPT_AUTO_DISMISS_MS)
  await userEvent.click(page.getByRole("button", { name: "Don’t ask for Zoom" }))
  expect(heard).toEqual(["menu", "mute_app"])
  // Closing the menu starts the wait anew, and with the limit of calendar prompts, although this
  // question came from a call.
  tell("menu", false)
  vi.advanceTimersByTime(UI_TIMING.CALENDAR_PROMPT_AUTO_DISMISS_MS - 1)
  expect(heard).toHaveLength(2)
  vi.advanceTimersByTime(1 + UI_TIMING.ANIMATION_MS)
  expect(heard.at(-1)).toBe("prompt_timeout")
})

it("records the meeting that people choose, where the call can be one of several", async () => {
  const { heard, offer, tell } = await openWindow()
  offer(aDoubtfulCall)
  await userEvent.click(page.getByRole("button", { name: "Another meeting" }))
  // The click only sends "menu". The menu opens when the main process answers with true, so the
  // test has to play that answer before it can choose.
  tell("menu", true)
  await userEvent.click(page.getByRole("button", { name: "Planning" }))
  expect(heard).toEqual(["menu", "start b"])
})

it("calls its own end off when something new begins", async () => {
  const { heard, show } = await openWindow()
  show("success")
  // One millisecond before the end of the success display and its animation, so the timer is still
  // pending when "starting" arrives.
  vi.advanceTimersByTime(UI_TIMING.SUCCESS_DISPLAY_MS + UI_TIMING.ANIMATION_MS - 1)
  show("starting")
  // A minute is enough for a forgotten timer to fire; the empty list shows that it was cancelled.
  vi.advanceTimersByTime(60_000)
  expect(heard).toEqual([])
  await expect.element(page.getByText("Starting")).toBeVisible()
  show("auto_end_confirmation")
  // This question ends with an action of its own, "timeout", and without waiting for an animation.
  vi.advanceTimersByTime(UI_TIMING.AUTO_END_CONFIRMATION_TIMEOUT_MS)
  expect(heard).toEqual(["timeout"])
})
