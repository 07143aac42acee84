/*
 * Runs the live words, the transcript of an ended meeting and the live pill in a browser page,
 * joined to a main process that the tests play themselves. What it tells the page arrives as
 * events, and what the page asks of it is listed in main.asked with the payload. The tests
 * therefore check both sides: what is shown or focused, and what calls were made.
 */
import { expect, it, onTestFinished, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { LiveTranscriptSegment } from "#shared/records/meetings/liveTranscript.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aMainProcess } from "../../settings/gallery/aMainProcess.ts"
import { ExampleMeetings } from "../examples/ExampleMeetings.tsx"
import { LiveTranscript } from "./LiveTranscript.tsx"
import { LiveWords } from "./LiveWords.tsx"
import { MeetingsViewLivePill } from "./MeetingsViewLivePill.tsx"
import { useDesktopRecordingControls } from "./useDesktopRecordingControls.ts"

const say = (segmentIndex: number, text: string): LiveTranscriptSegment => ({
  segmentIndex,
  startTime: segmentIndex,
  speakerKey: "audio_in",
  text
})

it("asks for the words that have changed, and for many changes once", async () => {
  // Only timeouts are faked, so that the test itself decides when a waiting time is over.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] })
  // Registered right away, so that real timers come back even if an expectation fails.
  onTestFinished(() => void vi.useRealTimers())
  // Each answer reads this array anew, so the splice further down changes what the next request
  // gets.
  const words = ["Good morning", "The catalo"]
  const main = aMainProcess({
    answers: {
      "recording.transcript": ({ from }: { readonly from: number }) => ({
        ok: true,
        value: words.map((text, index) => say(index, text)).slice(from)
      })
    }
  })
  await mount(
    <ExampleMeetings main={main}>
      <LiveWords meetingId="spring" isCutOff={false} />
    </ExampleMeetings>
  )
  vi.advanceTimersByTime(200)
  const text = page.getByRole("region", { name: "This meeting is being recorded" })
  await expect.element(text).toHaveTextContent("YouGood morningYouThe catalo")
  // Replaces the unfinished second segment and adds a third. Everything from index 1 on is now out
  // of date.
  words.splice(1, 1, "The catalogue", "is late")
  // The lowest index has to win: changes from 2, 1 and 2 become a single request from 1. Taking
  // the last one would miss the corrected segment.
  for (const from of [2, 1, 2]) main.tell("recording.events", { _tag: "TranscriptChanged", from })
  // One millisecond short of the wait, only the first request may have been made.
  vi.advanceTimersByTime(199)
  expect(main.asked).toHaveLength(1)
  vi.advanceTimersByTime(1)
  await expect.element(text).toHaveTextContent("YouGood morningYouThe catalogueYouis late")
  expect(main.asked.map(([, payload]) => payload)).toEqual([
    { meetingId: "spring", from: 0 },
    { meetingId: "spring", from: 1 }
  ])
})

it("says no more of an ended meeting without words than that they are to come", async () => {
  const main = aMainProcess({
    answers: { "recording.transcript": () => ({ ok: true, value: [] }) }
  })
  await mount(
    <ExampleMeetings main={main}>
      <div role="note">
        <LiveTranscript
          meetingId="spring"
          speakerNames={{}}
          isLive={false}
          isCutOff
          onRenameSpeaker={() => {}}
        />
      </div>
    </ExampleMeetings>
  )
  const text = "Nothing is lost: the words come as soon as the service can be reached."
  // Compared as a whole and not as a part, so that any further word beside this sentence fails the
  // test.
  expect(page.getByRole("note").element().textContent).toBe(text)
})

/**
 * The hook can only be called while a component renders, and this one does so inside
 * ExampleMeetings.
 */
const Pill = () => <MeetingsViewLivePill recording={useDesktopRecordingControls()} />

it("ends a recording by keyboard, and leaves the focus where the outcome is told", async () => {
  const main = aMainProcess()
  main.tell("recording.microphone", { names: ["Headset"], chosen: null, active: "Headset" })
  await mount(
    <ExampleMeetings main={main}>
      <Pill />
    </ExampleMeetings>
  )
  // Without a title of its own, the meeting is found under its calendar title, which names both
  // the button and the region below.
  const state = { _tag: "StateChanged", meetingId: "a", title: null, calendarEventTitle: "Standup" }
  main.tell("recording.events", { ...state, state: "recording" })
  await expect.element(page.getByRole("button", { name: "Standup" })).toBeVisible()
  // The fourth stop is the button that ends the recording. One more focusable element before it
  // would change this number.
  await userEvent.keyboard("{Tab}{Tab}{Tab}{Tab}")
  await expect.element(page.getByRole("button", { name: "End recording" })).toHaveFocus()
  await userEvent.keyboard("{Enter}")
  // The whole list is compared, so Enter must lead to one stop, and nothing else may have been
  // asked since the mount.
  expect(main.asked).toEqual([["recording.stop", undefined]])
  // Asking for the stop moves nothing on by itself here, so the states that follow it are told one
  // by one.
  for (const next of ["stopping", "saving", "success"]) {
    main.tell("recording.events", { ...state, state: next })
  }
  await expect.element(page.getByRole("status")).toHaveTextContent("Recorded")
  // The focus has to end on the pill's region, not on the document's body, so that a keyboard user
  // stays where the outcome is read.
  await expect.element(page.getByRole("region", { name: "Standup" })).toHaveFocus()
})

it("begins the next recording without the length of the last one", async () => {
  const main = aMainProcess()
  await mount(
    <ExampleMeetings main={main}>
      <Pill />
    </ExampleMeetings>
  )
  const told = { _tag: "StateChanged", title: null, calendarEventTitle: null }
  main.tell("recording.events", { ...told, meetingId: "a", state: "recording" })
  // 47 times 60 and 12 more make 2832.
  main.tell("recording.events", { _tag: "DurationChanged", seconds: 2832 })
  await expect.element(page.getByText("47:12")).toBeVisible()
  // Another meeting starts, and no duration is told for it. The old time has to go because of the
  // new state alone.
  main.tell("recording.events", { ...told, meetingId: "b", state: "starting" })
  await expect.element(page.getByText("00:00")).toBeVisible()
})
