/*
 * Turns the recorder's many states into the four stages that a pill can tell, and follows them
 * over time for the pill in the list. Each step takes the previous pill state and returns the
 * next, without side effects, so the caller has to keep the state and feed it back. The stage and
 * meeting id that come out are then matched with a summary from the list, or with one made up from
 * the recorder's titles.
 */
import type { RecorderState } from "#shared/desktop/recording/states.ts"
import type { MeetingStatus, MeetingSummary } from "#shared/records/meetings/meetingDetails.ts"

/** How far a recording is, as people are told. Null shows no pill. */
export type LivePillStatus = Extract<
  MeetingStatus,
  "joining" | "recording" | "processing" | "completed"
>

/**
 * States that are missing here, such as "error", give no stage. "success" is missing because it
 * depends on what came before.
 */
const statuses: Readonly<Partial<Record<RecorderState, LivePillStatus>>> = {
  starting: "joining",
  recording: "recording",
  paused: "recording",
  auto_end_confirmation: "recording",
  reconnecting: "recording",
  stopping: "processing",
  finalizing: "processing",
  saving: "processing"
}

/** A success that nobody has seen coming is one of long ago. */
export function mapDesktopRecordingStateToMeetingsViewLivePillStatus({
  recordingState,
  previousStatus
}: {
  readonly recordingState: RecorderState | null
  readonly previousStatus: LivePillStatus | null
}): LivePillStatus | null {
  if (recordingState !== "success") return (recordingState && statuses[recordingState]) ?? null
  // After "processing" a success reads "completed". After null, or straight after "recording", it
  // gives null.
  return previousStatus === "processing" || previousStatus === "completed" ? "completed" : null
}

/** What the pill in the list says, and of which meeting. */
export interface MeetingsViewLivePillState {
  readonly status: LivePillStatus | null
  readonly meetingId: string | null
}

/**
 * The list's tests begin from this value, and the step below returns it whenever the pill has to
 * go.
 */
export const noLivePill: MeetingsViewLivePillState = { status: null, meetingId: null }

/** A finished recording stays in sight until the next one begins. */
export function getNextMeetingsViewLivePillState({
  recordingState,
  currentMeetingId,
  previousState
}: {
  readonly recordingState: RecorderState | null
  readonly currentMeetingId: string | null
  readonly previousState: MeetingsViewLivePillState
}): MeetingsViewLivePillState {
  const { status: previousStatus, meetingId } = previousState
  const status = mapDesktopRecordingStateToMeetingsViewLivePillStatus({
    recordingState,
    previousStatus
  })
  // An error after "completed" leaves the finished meeting in sight, while an error after
  // "joining" or "processing" takes the pill away.
  if (status === null) return previousStatus === "completed" ? previousState : noLivePill
  // A recording under way takes over the pill, also from a finished one: "completed a" followed by
  // starting b becomes "joining b".
  if (status !== "completed") return { status, meetingId: currentMeetingId }
  // The meeting that was followed so far wins over the current one, so the success is told of the
  // meeting whose processing was seen.
  if (previousStatus !== "completed") return { status, meetingId: meetingId ?? currentMeetingId }
  // Reached only when a success repeats. With the same meeting or none the state stays the same
  // object; a success of another meeting clears the pill.
  return currentMeetingId !== null && currentMeetingId !== meetingId ? noLivePill : previousState
}

export interface RecordedTitles {
  readonly meetingTitle: string | null
  readonly calendarEventTitle: string | null
}

/** The meeting as the list has it, or as this computer knows it before that. */
export function getMeetingsViewLivePillMeetingSummary({
  meetings,
  meetingId,
  meetingTitle,
  calendarEventTitle,
  pillStatus
}: RecordedTitles & {
  readonly meetings: readonly MeetingSummary[]
  readonly meetingId: string | null
  readonly pillStatus: LivePillStatus
}): MeetingSummary | null {
  // A recorder may have a stage before it has a meeting id, and then there is no pill yet.
  if (meetingId === null) return null
  const listed = meetings.find(({ id }) => id === meetingId)
  if (!listed) {
    return createFallbackMeetingSummary({
      meetingId,
      meetingTitle,
      calendarEventTitle,
      meetingStatus: pillStatus
    })
  }
  // The recorder's event title only fills a gap and never replaces one in the list. The listed
  // summary may come from a cache, so it is copied and not changed.
  const eventTitle = calendarEventTitle?.trim()
  return eventTitle && !listed.calendarEventTitle
    ? { ...listed, calendarEventTitle: eventTitle }
    : listed
}

/**
 * The titles use || and not ??, so that one of nothing but spaces, which trims to an empty string,
 * becomes null too.
 */
export const createFallbackMeetingSummary = ({
  meetingId,
  meetingTitle,
  calendarEventTitle,
  meetingStatus
}: RecordedTitles & {
  readonly meetingId: string
  readonly meetingStatus: MeetingStatus
}): MeetingSummary => ({
  id: meetingId,
  url: null,
  userTitle: meetingTitle?.trim() || null,
  calendarEventTitle: calendarEventTitle?.trim() || null,
  generatedTitle: null,
  status: meetingStatus,
  type: "audio-in-out",
  provider: null,
  scheduledAt: null,
  startedAt: null,
  endedAt: null,
  summaryStatus: null,
  postProcessingStep: null,
  category: null
})
