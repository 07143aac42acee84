import { afterEach, beforeEach, expect, it, vi } from "vitest"
import { AudioLoss } from "./AudioLoss.ts"
import { checkMeetingEnd, formatLastWords } from "./endings/checkMeetingEnd.ts"
import { InactivityTimers, resolveInactivityScheduleFromEnv } from "./endings/InactivityTimers.ts"
import { ArtifactDecisions, type ArtifactDecision } from "./saved/ArtifactDecisions.ts"
import { ConsentAnswers } from "./saved/ConsentAnswers.ts"

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const MINUTE_MS = 60_000
const nowMs = Date.parse("2027-03-04T10:00:00Z")
const goodbye = [
  { speakerKey: "audio_in", text: "See you" },
  { speakerKey: "speaker_1", text: "Bye  then" }
]

it.each([
  { when: "nobody else spoke", others: null, end: 0, check: "others_never_spoke" },
  { when: "they have only begun to speak", others: 1, end: 0, check: "too_early" },
  { when: "its event ends now", others: 30, end: 5, check: "calendar_event_ending" },
  { when: "its event has ended just now", others: 30, end: -5, check: "calendar_event_ending" },
  { when: "its event goes on", others: 30, end: 6, check: "me: See you\nothers: Bye then" },
  { when: "there is no event", others: 30, end: null, check: "me: See you\nothers: Bye then" }
])("tells whether a meeting is over when $when", ({ others, end, check }) => {
  const found = checkMeetingEnd({
    nowMs,
    othersFirstSpokeAtMs: others && nowMs - others * MINUTE_MS,
    calendarEndMs: end === null ? null : nowMs + end * MINUTE_MS,
    transcript: goodbye
  })
  expect(found.decision === "ask" ? found.closingWords : found.reason).toBe(check)
})

it("keeps the last hundred words, with who says them", () => {
  const words = Array.from({ length: 150 }, (_, index) => `w${index}`)
  const text = formatLastWords([{ speakerKey: "audio_out", text: words.join(" ") }])
  expect(text).toBe(`others: ${words.slice(50).join(" ")}`)
})

it("warns of silence, and then stops, but hears who speaks", () => {
  const heard: string[] = []
  const schedule = resolveInactivityScheduleFromEnv({ OSKA_INACTIVITY_WARNING_SECONDS: "60" })
  const timers = new InactivityTimers(schedule, {
    onWarning: () => heard.push("warning"),
    onTimeout: (autoStopMs) => heard.push(`stop after ${autoStopMs / MINUTE_MS}`)
  })
  const pass = (minutes: number) => {
    for (let second = 0; second < minutes * 60; second++) timers.pass(1000)
    return heard.splice(0)
  }
  expect([pass(4.9), pass(0.1), pass(9.9)]).toEqual([[], ["warning"], ["warning"]])
  timers.noteSpeech()
  expect([pass(0.9), pass(1.1)]).toEqual([[], ["warning", "warning"]])
  expect(pass(28).at(-1)).toBe("stop after 30")
})

it("counts what could not be heard, once, and no pauses", () => {
  const losses: unknown[] = []
  const loss = new AudioLoss(1000, (...told) => losses.push(told))
  loss.noteMissing("microphone", 0)
  loss.noteMissing("microphone", 4000)
  loss.noteBack("microphone", 3000)
  loss.noteBack("microphone", 9000)
  loss.noteMissing("system_audio", 5000)
  expect(loss.closeAudioLoss(6000)).toEqual({ micMissingMs: 2000, systemMissingMs: 1000 })
  expect(losses).toEqual([
    ["microphone", 2000],
    ["system_audio", 1000]
  ])
})

const ada = { userId: "ada", organizationId: "studio", workspaceId: "main" }
const may = { hasRecordingTrainingConsent: true, isRecordingTrainingSharingAllowed: true }
const mayNot = { ...may, hasRecordingTrainingConsent: false }

function decisions() {
  const shown: ArtifactDecision[] = []
  const sent: unknown[] = []
  const asked = new ArtifactDecisions({
    showArtifactDecision: (decision) => {
      if (decision) shown.push(decision)
    },
    sendConsent: ({ meetingId, hasConsent }) => void sent.push([meetingId, hasConsent])
  })
  const ask = (meetingId: string, consent: typeof may | null, hasAudio = true) =>
    asked.requestRecordingArtifactDecisionPromptIfNeeded({
      meetingId,
      owner: ada,
      hasAudio,
      consent
    })
  const answer = (index: number, outcome: "keep" | "exclude") =>
    asked.resolveRecordingArtifactDecision({
      decisionId: shown[index]!.decisionId,
      outcome,
      reason: "user"
    })
  return { shown, sent, ask, answer }
}

it("asks only where there is something to ask, and sends only what differs", () => {
  const { shown, sent, ask, answer } = decisions()
  ask("silent", may, false)
  ask("untold", null)
  ask("forbidden", { ...mayNot, isRecordingTrainingSharingAllowed: false })
  expect(shown).toEqual([])
  ask("first", may)
  answer(0, "keep")
  ask("second", may)
  answer(1, "exclude")
  ask("third", mayNot)
  answer(2, "keep")
  expect(sent).toEqual([
    ["second", false],
    ["third", true]
  ])
})

it("lets people take their sound back after its time, and never gives it away then", () => {
  const { sent, ask, answer } = decisions()
  ask("replaced", may)
  ask("late", may)
  answer(0, "exclude")
  vi.runAllTimers()
  answer(1, "exclude")
  answer(1, "exclude")
  ask("private", mayNot)
  vi.runAllTimers()
  answer(2, "keep")
  expect(sent).toEqual([
    ["replaced", false],
    ["late", false]
  ])
})

it("sends an answer where its meeting is, though its owner has gone elsewhere before they gave it", async () => {
  const settings = new Map<string, unknown>()
  const sent: string[] = []
  const answers = new ConsentAnswers({
    settings: {
      getSetting: (key) => settings.get(key),
      setSetting: (key, value) => settings.set(key, value).has(key)
    },
    openService: ({ workspaceId }) => ({
      async setMeetingRecordingConsent({ meetingId, hasConsent }) {
        sent.push(`${meetingId} in ${workspaceId}: ${hasConsent}`)
        return { success: true, hasRecordingTrainingConsent: hasConsent }
      }
    })
  })
  answers.setActiveIdentity({ ...ada, workspaceId: "shop" })
  answers.add({ meetingId: "round", owner: ada, hasConsent: false })
  expect(sent).toEqual([])
  answers.setActiveIdentity(ada)
  await vi.waitFor(() => expect(sent).toEqual(["round in main: false"]))
})
