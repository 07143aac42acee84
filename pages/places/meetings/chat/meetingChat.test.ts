/*
 * Checks the two decisions behind the meeting chat: which state a meeting is in, and which prompt
 * comes first during a recording. Both are pure functions, so the cases are tables of inputs and
 * expected results.
 */
import { expect, it } from "vitest"
import {
  resolveMeetingChatStarterPrompts,
  resolveMeetingChatState,
  type MeetingChatInputs
} from "./meetingChatState.ts"

const longAgo = new Date(2026, 0, 1)
/**
 * A finished meeting with no chat and no summary. Each case spreads its own fields over it and so
 * names only what matters to it.
 */
const unknown: MeetingChatInputs = {
  isChatSupported: true,
  canOpenChat: false,
  hasChat: false,
  isRecordingHere: false,
  hasStoppedRecordingHere: false,
  status: "completed",
  endedAt: longAgo,
  summary: null,
  summaryStatus: null,
  postProcessingStep: null
}

it.each<{ when: string; is: Partial<MeetingChatInputs>; state: string }>([
  { when: "it is recorded here", is: { isRecordingHere: true }, state: "live" },
  {
    when: "an older service knows no chat",
    is: { isRecordingHere: true, isChatSupported: false },
    state: "unavailable"
  },
  { when: "it has a summary", is: { canOpenChat: true, summary: "Done" }, state: "open" },
  { when: "it has words alone", is: { canOpenChat: true }, state: "open_without_summary" },
  {
    when: "this computer still saves it",
    is: { hasStoppedRecordingHere: true, status: "recording" },
    state: "processing"
  },
  { when: "its summary comes", is: { postProcessingStep: "summarizing" }, state: "processing" },
  { when: "its summary failed long ago", is: { summaryStatus: "failed" }, state: "unavailable" },
  {
    when: "its summary failed, and people have asked before",
    is: { summaryStatus: "failed", hasChat: true },
    state: "summary_failed"
  }
])("knows what can be asked about a meeting: $when", ({ is, state }) => {
  // Some cases fix an order of precedence: a service without chat wins over a recording here, and
  // an earlier chat turns a failed summary from "unavailable" into "summary_failed".
  expect(resolveMeetingChatState({ ...unknown, ...is })).toBe(state)
})

it.each([
  { when: "it begins", hasCalendarEvent: true, minutes: 1, first: "about" },
  { when: "it goes on", hasCalendarEvent: true, minutes: 5, first: "missed" },
  {
    when: "nobody knows how long it goes on",
    hasCalendarEvent: true,
    minutes: null,
    first: "missed"
  },
  { when: "no calendar tells of it", hasCalendarEvent: false, minutes: 1, first: "missed" }
])("offers what one could ask in a meeting: $when", ({ hasCalendarEvent, minutes, first }) => {
  // Null has to be kept apart, since null * 60_000 is 0 and would pass for a recording that has
  // just begun.
  const elapsedRecordingMs = minutes === null ? null : minutes * 60_000
  const [prompt] = resolveMeetingChatStarterPrompts({
    state: "live",
    hasCalendarEvent,
    elapsedRecordingMs
  })
  expect(prompt).toBe(first)
})
