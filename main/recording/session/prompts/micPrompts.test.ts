/*
 * Checks when a program that listens to the microphone leads to a question, what that question
 * says and what a yes records. `aMachine` builds a real `MicPrompts` with its own `MutedApps` and
 * `PromptState`, and collects questions, recordings and signals in arrays. `listen` reports the
 * full list of programs that listen now and lets three seconds pass, so calling it with nothing
 * means that everybody fell silent. The tests string such reports together and read the arrays in
 * between.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest"
import type { MicApp, MicrophoneReport } from "#shared/desktop/recording/audioHelper.ts"
import type { PromptContext } from "#shared/desktop/recording/states.ts"
import type { CalendarPromptSnapshot } from "#shared/records/meetings/calendarEvent.ts"
import { MicPrompts } from "./MicPrompts.ts"
import { MutedApps } from "./MutedApps.ts"
import { PromptState } from "./PromptState.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const zoom: MicApp = { identifier: "zoom" }
const firefox: MicApp = { identifier: "firefox" }
const editor: MicApp = { identifier: "audacity" }

const ignore = (): void => {}

function aMachine(...events: readonly (Partial<CalendarPromptSnapshot> | null)[]) {
  // The first event is the one the calendar finds for the call, while the whole list, without
  // nulls, are the candidates to choose from.
  const [event = null] = events
  const kept = new Map<string, unknown>()
  const settings = {
    getSetting: (key: string) => kept.get(key),
    // `Map.set` returns the map, so this is true each time. What is muted lasts as long as this
    // one machine.
    setSetting: (key: string, value: unknown) => Boolean(kept.set(key, value))
  }
  const shown: PromptContext[] = []
  const recorded: unknown[] = []
  const heard: string[] = []
  const room = { isFree: true }
  const promptState = new PromptState()
  // Does nothing until `startMicDetector` makes `follow` put the real listener here, so the
  // detector must be started before the first report.
  let tell: (report: MicrophoneReport) => void = ignore
  const prompts = new MicPrompts({
    promptState,
    micMonitor: {
      follow(listener) {
        tell = listener
        return ignore
      }
    },
    calendar: {
      resolveCandidateCalendarEvent: async () => event as CalendarPromptSnapshot | null,
      listCandidates: () => events.filter((one) => one !== null) as CalendarPromptSnapshot[]
    },
    appIcons: { iconsByPath: new Map([["/Zoom.app", "data:zoom"]]), loadAppIcon: ignore },
    mutedApps: new MutedApps(settings),
    canPrompt: () => promptState.visible === null,
    showPrompt: (context) => room.isFree && Boolean(shown.push(context)),
    concealRecordingWindow: () => void heard.push("hidden"),
    startDismissalCooldown: ignore,
    startRecording: async (_source, options) => void recorded.push(options),
    track: ignore,
    onMicQuiet: () => void heard.push("quiet"),
    onMicReturn: () => void heard.push("back")
  })
  prompts.startMicDetector()
  // Begins with silence, so whatever `listen` names next has started to listen since.
  tell({ apps: [], microphones: [] })
  return {
    prompts,
    shown,
    recorded,
    heard,
    room,
    async listen(...apps: readonly MicApp[]) {
      tell({ apps, microphones: [] })
      // The question may come with a delay and after an answer of the calendar. The async form
      // lets promises settle between the timers.
      await vi.advanceTimersByTimeAsync(3000)
    }
  }
}

it.each([
  { when: "a meeting app listens", apps: [zoom], appName: "Zoom" },
  {
    when: "a meeting app with a known icon listens",
    apps: [{ ...zoom, path: "/Zoom.app" }],
    appName: "Zoom",
    appIcon: "data:zoom"
  },
  { when: "another program listens", apps: [editor], appName: undefined },
  {
    when: "the call stands in the calendar",
    apps: [firefox],
    event: { title: "Standup", meetingUrl: "https://meet.google.com/abc" },
    appName: "Firefox",
    meeting: { title: "Standup", meetingProvider: "google-meet" }
  },
  {
    when: "another provider's call stands there",
    apps: [zoom],
    event: { title: "Standup", meetingUrl: "https://meet.google.com/abc" },
    appName: "Zoom"
  }
])("offers to record when $when", async ({ apps, event, appName, appIcon, meeting }) => {
  const machine = aMachine(event ?? null)
  await machine.listen(...apps)
  const context = {
    trigger: "mic",
    appName,
    ...(appIcon && { appIcon }),
    ...(meeting && { meeting })
  }
  // A case without `appName` expects no question at all, as with the editor. Zoom with a Meet
  // event expects a question, but without `meeting`, since that call cannot be the one in the
  // calendar.
  expect(machine.shown).toEqual(appName ? [context] : [])
})

it("takes the question back when the program falls silent, and asks no more for one that is muted", async () => {
  const machine = aMachine()
  const { prompts, shown, heard } = machine
  await machine.listen(zoom)
  await machine.listen()
  // Listening gives "back". Silence then hides the open question and gives "quiet", in that order.
  expect([shown.length, heard]).toEqual([1, ["back", "hidden", "quiet"]])
  await machine.listen(zoom)
  prompts.muteFromPrompt()
  await machine.listen()
  await machine.listen(zoom)
  expect(shown).toHaveLength(2)
  // Zoom is muted by now and stays silent, yet Firefox beside it still brings the third question:
  // muting holds for one program, not for the microphone.
  await machine.listen(zoom, firefox)
  expect(shown).toHaveLength(3)
})

it("records what it has asked about", async () => {
  const event = { title: "Standup", meetingUrl: "https://zoom.us/j/1" }
  const machine = aMachine(event)
  await machine.listen(zoom)
  await machine.prompts.onPromptStart()
  expect(machine.recorded).toEqual([{ calendarEvent: event, meetingAppKey: "zoom" }])
})

it("records the meeting that was chosen, where the calendar has several for the call", async () => {
  const [standup, planning] = ["Standup", "Planning"].map((title) => ({
    calendarEventId: title.toLowerCase(),
    title,
    meetingUrl: "https://zoom.us/j/1"
  }))
  const machine = aMachine(standup!, planning!)
  await machine.listen(zoom)
  expect(machine.shown).toMatchObject([
    {
      meeting: { title: "Standup" },
      offersMeetingChoices: true,
      meetingChoices: [
        { calendarEventId: "standup", title: "Standup" },
        { calendarEventId: "planning", title: "Planning" }
      ]
    }
  ])
  // The question names the first candidate, Standup. The id given with the yes overrides that, so
  // Planning is recorded.
  await machine.prompts.onPromptStart("planning")
  expect(machine.recorded).toEqual([{ calendarEvent: planning, meetingAppKey: "zoom" }])
})

it("asks about a call that begins before the last one is saved, unless that ends sooner", async () => {
  const machine = aMachine()
  const { room, shown } = machine
  room.isFree = false
  await machine.listen(zoom)
  await machine.listen()
  room.isFree = true
  // Zoom began and ended while there was no room, so its question has lapsed and must not turn up
  // now.
  await machine.listen()
  expect(shown).toEqual([])
  room.isFree = false
  await machine.listen(firefox)
  room.isFree = true
  // The same list again only gives time to try once more. Firefox still listens, so its postponed
  // question appears now.
  await machine.listen(firefox)
  expect(shown).toEqual([{ trigger: "mic", appName: "Firefox" }])
})
