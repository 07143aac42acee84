/*
 * Checks how events of the calendar become questions to record, how a recording finds its event,
 * and how a Meet link gets the right account. `aDay` joins a real `CalendarOfToday` and
 * `CalendarPrompts` through one `PromptState`, and collects in arrays what was shown, opened and
 * recorded. A test starts the poller, moves the fake clock, answers through
 * `onCalendarPromptStart` and then reads the arrays. Whoever starts the poller stops it again. The
 * later tests ask the calendar directly, without a poller.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { PromptContext } from "#shared/desktop/recording/states.ts"
import type { CalendarEvent } from "#shared/records/meetings/calendarEvent.ts"
import { withGoogleMeetAccount } from "#shared/records/meetings/withGoogleMeetAccount.ts"
import { CalendarOfToday } from "../calendar/CalendarOfToday.ts"
import { CalendarPrompts } from "./CalendarPrompts.ts"
import { PromptState } from "./PromptState.ts"

const MINUTE_MS = 60_000
/**
 * Nine in the morning of the local time zone, so events from 20 minutes before to 90 minutes after
 * stay within one day wherever the tests run.
 */
const nowMs = new Date(2027, 2, 4, 9, 0).getTime()

beforeEach(() => void vi.useFakeTimers({ now: nowMs }))
afterEach(() => void vi.useRealTimers())

/**
 * An accepted half-hour event with a Zoom link. Negative minutes mean that it has begun: -6 runs
 * from 8:54 to 9:24. The overrides are spread last, so they win over the defaults.
 */
const anEvent = (
  name: string,
  inMinutes: number,
  event: Partial<CalendarEvent> = {}
): CalendarEvent => ({
  calendarEventId: name,
  recurringEventId: null,
  provider: "google",
  title: name,
  description: null,
  location: null,
  startTime: new Date(nowMs + inMinutes * MINUTE_MS).toISOString(),
  endTime: new Date(nowMs + (inMinutes + 30) * MINUTE_MS).toISOString(),
  meetingUrl: `https://zoom.us/j/${name}`,
  selfEmail: null,
  selfResponseStatus: "accepted",
  participants: [],
  ...event
})

function aDay(...events: readonly CalendarEvent[]) {
  const shown: PromptContext[] = []
  const opened: string[] = []
  const recorded: unknown[] = []
  const room = { isFree: true }
  const promptState = new PromptState()
  const calendar = new CalendarOfToday(async () => ({ events }))
  const prompts = new CalendarPrompts({
    promptState,
    calendar,
    isOnboarded: () => true,
    isDesktopRecordingEnabled: () => true,
    isPreMeetingPromptEnabled: () => true,
    canPrompt: () => promptState.visible === null,
    // `push` returns the new length, which is at least 1, so a question that is shown gives true.
    // Without room nothing is pushed and the answer is false, as `PromptHost` demands.
    showPrompt: (context) => room.isFree && Boolean(shown.push(context)),
    concealRecordingWindow: () => {},
    startDismissalCooldown: () => {},
    openLink: async (url) => void opened.push(url),
    startRecording: async (_source, { calendarEvent }) =>
      void recorded.push(calendarEvent?.calendarEventId),
    track: () => {}
  })
  return { prompts, shown, opened, recorded, calendar, room }
}

it("offers each meeting once, as it begins, and records the one that was meant", async () => {
  const { prompts, shown, opened, recorded } = aDay(
    anEvent("late", -6),
    anEvent("declined", 0, { selfResponseStatus: "declined" }),
    anEvent("lunch", 0, { meetingUrl: "" }),
    anEvent("standup", 3)
  )
  prompts.startCalendarPromptPoller()
  await vi.advanceTimersByTimeAsync(MINUTE_MS)
  expect(shown).toEqual([])
  // At 9:01 the standup of 9:03 is still two minutes away and nothing is asked. At 9:02 it is one
  // minute away and the question comes.
  await vi.advanceTimersByTimeAsync(MINUTE_MS)
  expect(shown).toEqual([
    { trigger: "calendar", meeting: { title: "standup", meetingProvider: "zoom" } }
  ])
  await prompts.onCalendarPromptStart()
  expect([recorded, opened]).toEqual([["standup"], ["https://zoom.us/j/standup"]])
  // The clock goes on to 9:07, past the beginning of the standup. An event that was answered must
  // not be offered again by a later poll.
  await vi.advanceTimersByTimeAsync(5 * MINUTE_MS)
  expect(shown).toHaveLength(1)
  prompts.stopCalendarPromptPoller()
})

it("offers a meeting that begins before the last one is saved as soon as there is room", async () => {
  const { prompts, shown, room } = aDay(anEvent("standup", 0))
  // A refused `showPrompt` must not count as an offer, or the event would be lost once there is
  // room.
  room.isFree = false
  prompts.startCalendarPromptPoller()
  await vi.advanceTimersByTimeAsync(MINUTE_MS)
  room.isFree = true
  await vi.advanceTimersByTimeAsync(MINUTE_MS)
  expect(shown).toHaveLength(1)
  prompts.stopCalendarPromptPoller()
})

it("records a stranger's invitation without opening what it leads to", async () => {
  const { prompts, opened, recorded } = aDay(
    anEvent("trap", 0, { meetingUrl: "file:///etc/passwd" })
  )
  prompts.startCalendarPromptPoller()
  // Moves no time. It only lets the promises of the first poll settle, so the question is there
  // before it is answered.
  await vi.advanceTimersByTimeAsync(0)
  await prompts.onCalendarPromptStart()
  expect([recorded, opened]).toEqual([["trap"], []])
  prompts.stopCalendarPromptPoller()
})

it.each([
  { when: "its program tells which", app: ["webex"] as const, recorded: [], event: "call" },
  { when: "nobody tells which", app: null, recorded: [], event: "now" },
  { when: "the nearest is recorded already", app: null, recorded: ["now"], event: "call" }
])("finds the event of a recording when $when", async ({ app, recorded, event }) => {
  const { calendar } = aDay(
    anEvent("now", 0),
    anEvent("call", -20, { meetingUrl: "https://studio.webex.com/meet" }),
    anEvent("refused", 0, { selfResponseStatus: "declined" })
  )
  for (const calendarEventId of recorded) calendar.noteRecorded({ calendarEventId })
  // `app &&` hands null on as it is, which stands for a recording whose program is unknown. Then
  // the nearest beginning wins, unless that event was noted as recorded.
  const found = await calendar.resolveCandidateCalendarEvent(app && { providers: app })
  expect(found?.calendarEventId).toBe(event)
})

it("lists all that a call can be that begins now", async () => {
  const { calendar } = aDay(
    anEvent("next", 10),
    anEvent("running", -20),
    anEvent("later", 60),
    anEvent("refused", 0, { selfResponseStatus: "declined" }),
    anEvent("elsewhere", 0, { meetingUrl: "https://studio.webex.com/meet" })
  )
  // `listCandidates` answers without a promise, so it can only draw on events that were read
  // before.
  await calendar.readEvents()
  const found = calendar.listCandidates({ providers: ["zoom"] })
  expect(found.map(({ calendarEventId }) => calendarEventId)).toEqual(["running", "next"])
})

it("lets nobody wait for a slow calendar, and forgets that of another account", async () => {
  const answer = Promise.withResolvers<{ events: readonly CalendarEvent[] }>()
  const listEvents = vi.fn(() => answer.promise)
  const calendar = new CalendarOfToday(listEvents)
  const found = calendar.resolveCandidateCalendarEvent(null)
  await vi.advanceTimersByTimeAsync(3000)
  expect(await found).toBeNull()
  // The first request is still open here. Its answer comes after the clearing and must not fill
  // the cache, so the next read has to ask again.
  calendar.clearCalendarEventsCache()
  answer.resolve({ events: [anEvent("theirs", 0)] })
  await vi.advanceTimersByTimeAsync(0)
  listEvents.mockResolvedValue({ events: [anEvent("mine", 0)] })
  expect(await calendar.readEvents()).toEqual([anEvent("mine", 0)])
})

it.each([
  {
    url: "https://meet.google.com/abc?authuser=1",
    email: "a@b.example",
    to: "authuser=a%40b.example"
  },
  { url: "https://meet.google.com/abc", email: "nobody", to: "/abc" },
  { url: "https://zoom.us/j/1", email: "a@b.example", to: "/j/1" }
])("opens a call as whoever was invited: $url", ({ url, email, to }) => {
  expect(withGoogleMeetAccount(url, email).endsWith(to)).toBe(true)
})
