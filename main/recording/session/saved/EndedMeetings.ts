import type { MeetingDiagnostics } from "../../diagnostics/index.ts"
import type { SavedMeeting } from "../../unsaved-meetings/index.ts"
import type { ArtifactDecisions } from "./ArtifactDecisions.ts"

interface EndedMeeting {
  readonly hasAudio: boolean
  /** It is told once, however often the service refuses. */
  readonly hasFailed: boolean
}

interface EndedMeetingsOptions {
  readonly diagnostics: Pick<MeetingDiagnostics, "recordMeetingDiagnosticsEvent">
  readonly decisions: Pick<ArtifactDecisions, "requestRecordingArtifactDecisionPromptIfNeeded">
  readonly track: (name: string, properties: Readonly<Record<string, unknown>>) => void
}

/** Meetings that this run of the app has recorded, until the service has them. */
export class EndedMeetings {
  readonly #options: EndedMeetingsOptions
  readonly #meetings = new Map<string, EndedMeeting>()

  constructor(options: EndedMeetingsOptions) {
    this.#options = options
  }

  note(meetingId: string, hasAudio: boolean): void {
    this.#meetings.set(meetingId, { hasAudio, hasFailed: false })
  }

  handleUnsavedMeetingSaved({
    meetingId,
    recordingTrainingConsent: consent,
    shouldRequestDecision
  }: SavedMeeting): void {
    const meeting = this.#meetings.get(meetingId)
    if (!meeting) return
    this.#meetings.delete(meetingId)
    const { hasAudio, hasFailed } = meeting
    const { decisions, track } = this.#options
    if (!hasFailed) track("meeting.note.saved", { meeting_id: meetingId, has_audio: hasAudio })
    if (!shouldRequestDecision) return
    decisions.requestRecordingArtifactDecisionPromptIfNeeded({ meetingId, hasAudio, consent })
  }

  handleUnsavedMeetingSaveFailed({
    meetingId,
    error
  }: {
    readonly meetingId: string
    readonly error: string
  }): void {
    const meeting = this.#meetings.get(meetingId)
    if (!meeting || meeting.hasFailed) return
    this.#meetings.set(meetingId, { ...meeting, hasFailed: true })
    const { diagnostics, track } = this.#options
    diagnostics.recordMeetingDiagnosticsEvent({
      meetingId,
      name: "meeting_note.save_failed",
      level: "error",
      details: { error }
    })
    track("meeting.note.save_failed", { meeting_id: meetingId, has_audio: meeting.hasAudio })
  }

  handleUnsavedMeetingDropped(meetingId: string): void {
    this.#meetings.delete(meetingId)
  }
}
