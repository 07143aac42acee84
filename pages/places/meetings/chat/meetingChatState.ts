/*
 * Decides what the chat of a meeting can offer right now, and which starter prompts and scope text
 * go with that. The facts about the meeting and this computer are first reduced to one state. That
 * state then picks the prompts and the translation key, so neither looks at the meeting again.
 * Everything here is pure: no state is kept between calls.
 */
import type { MeetingDetails, MeetingStatus } from "#shared/records/meetings/meetingDetails.ts"
import {
  hasEndedRecently,
  hasSummaryContent,
  isAwaitingSummaryContent
} from "../summary/summaryProgress.ts"

export const MEETING_CHAT_STATES = {
  /** This computer records the meeting. */
  LIVE: "live",
  OPEN: "open",
  OPEN_WITHOUT_SUMMARY: "open_without_summary",
  /** The recording, or its summary, is still being worked on. */
  PROCESSING: "processing",
  SUMMARY_FAILED: "summary_failed",
  UNAVAILABLE: "unavailable"
} as const
export type MeetingChatState = (typeof MEETING_CHAT_STATES)[keyof typeof MEETING_CHAT_STATES]

/**
 * Statuses of a meeting that isn't over yet as far as its record tells. They matter once this
 * computer has stopped recording and the record lags behind.
 */
const recordingStatuses: ReadonlySet<MeetingStatus> = new Set([
  "joining",
  "recording",
  "processing"
])

export interface MeetingChatInputs extends Pick<
  MeetingDetails,
  "endedAt" | "status" | "summary" | "summaryStatus" | "postProcessingStep"
> {
  readonly isChatSupported: boolean
  readonly canOpenChat: boolean
  readonly hasChat: boolean
  readonly isRecordingHere: boolean
  readonly hasStoppedRecordingHere: boolean
}

export function resolveMeetingChatState({
  isChatSupported,
  canOpenChat,
  hasChat,
  isRecordingHere,
  hasStoppedRecordingHere,
  ...meeting
}: MeetingChatInputs): MeetingChatState {
  const { LIVE, OPEN, OPEN_WITHOUT_SUMMARY, PROCESSING, SUMMARY_FAILED, UNAVAILABLE } =
    MEETING_CHAT_STATES
  // The order of these checks is the rule. A recording under way here wins even over a chat that
  // can already be opened.
  if (isChatSupported && isRecordingHere) return LIVE
  // Comes before the check for support, so a chat that can be opened stays open even where
  // `isChatSupported` is false.
  if (canOpenChat) return hasSummaryContent(meeting) ? OPEN : OPEN_WITHOUT_SUMMARY
  if (!isChatSupported) return UNAVAILABLE
  const isFinalized = hasStoppedRecordingHere && recordingStatuses.has(meeting.status)
  if (isFinalized || isAwaitingSummaryContent(meeting)) return PROCESSING
  // A failed summary is worth telling of only if a chat exists or the meeting ended recently. An
  // old failure without a chat counts as unavailable.
  if (meeting.summaryStatus === "failed") {
    return hasChat || hasEndedRecently(meeting) ? SUMMARY_FAILED : UNAVAILABLE
  }
  return hasChat ? PROCESSING : UNAVAILABLE
}

/** So long into a recording, people want to know what the meeting is for. */
const MEETING_CHAT_AGENDA_PROMPT_WINDOW_MS = 5 * 60_000

const RETROSPECTIVE_PROMPTS = ["decided", "promised", "open"] as const
const AGENDA_PROMPTS = ["about", "invited"] as const
const CATCH_UP_PROMPTS = ["missed", "decided_so_far"] as const
const NO_PROMPTS = [] as const

type MeetingChatPrompt = (
  | typeof RETROSPECTIVE_PROMPTS
  | typeof AGENDA_PROMPTS
  | typeof CATCH_UP_PROMPTS
)[number]

export function resolveMeetingChatStarterPrompts({
  state,
  hasCalendarEvent,
  elapsedRecordingMs
}: {
  readonly state: MeetingChatState
  readonly hasCalendarEvent: boolean
  /** Null where nobody knows when it began. */
  readonly elapsedRecordingMs: number | null
}): readonly MeetingChatPrompt[] {
  const { LIVE, OPEN, OPEN_WITHOUT_SUMMARY } = MEETING_CHAT_STATES
  if (state === OPEN || state === OPEN_WITHOUT_SUMMARY) return RETROSPECTIVE_PROMPTS
  if (state !== LIVE) return NO_PROMPTS
  // An unknown beginning counts as late. With a calendar event, 299,999 ms still gives the agenda
  // prompts, and 300,000 ms gives the ones for catching up.
  const isBeginning =
    elapsedRecordingMs !== null && elapsedRecordingMs < MEETING_CHAT_AGENDA_PROMPT_WINDOW_MS
  return hasCalendarEvent && isBeginning ? AGENDA_PROMPTS : CATCH_UP_PROMPTS
}

const scopes = {
  live: "chat_empty_scope_live",
  open: "chat_empty_scope_summarised",
  open_without_summary: "chat_empty_scope_unsummarised",
  processing: null,
  summary_failed: null,
  unavailable: null
} as const satisfies Record<MeetingChatState, string | null>

/** Says what the answers know. Null where there is nothing to ask. */
export const getMeetingChatScopeTranslationKey = (state: MeetingChatState) => scopes[state]
