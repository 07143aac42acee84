/*
 * Remembers the meetings noted in this run by their id and turns the outcome of their saving into
 * analytics, diagnostics and, where it is wanted, a prompt for a decision. `note` has to come
 * first, since the handlers do nothing for an id that isn't in the map. A failure leaves the entry
 * there for a later success; a success or a drop removes it.
 */
import type { MeetingDiagnostics } from "../../diagnostics/index.ts"
import type { SavedMeeting } from "../../unsaved-meetings/index.ts"
import type { ArtifactDecisions } from "./ArtifactDecisions.ts"

interface AnalyticsEvent {
  readonly name: string
  readonly properties: Readonly<Record<string, unknown>>
}

interface EndedMeeting {
  readonly hasAudio: boolean
  /** Null once a failure was told: that is done once, however often the service refuses. */
  readonly saveAnalytics: {
    readonly success: AnalyticsEvent
    readonly error: AnalyticsEvent
  } | null
}

interface EndedMeetingsOptions {
  readonly diagnostics: Pick<MeetingDiagnostics, "recordMeetingDiagnosticsEvent">
  readonly decisions: Pick<ArtifactDecisions, "requestRecordingArtifactDecisionPromptIfNeeded">
  readonly track: (name: string, properties: Readonly<Record<string, unknown>>) => void
}

/** Meetings that this run of the app has recorded, until the service has them. */
export class EndedMeetings {
  readonly #options: EndedMeetingsOptions
  readonly #endedMeetings = new Map<string, EndedMeeting>()

  constructor(options: EndedMeetingsOptions) {
    this.#options = options
  }

  note(meetingId: string, hasAudio: boolean): void {
    const properties = { meeting_id: meetingId, has_audio: hasAudio }
    const saveAnalytics = {
      success: { name: "meeting.note.saved", properties },
      error: { name: "meeting.note.save_failed", properties }
    }
    // Noting the same id again replaces the entry, and with it a `saveAnalytics` that a failure
    // had set to null.
    this.#endedMeetings.set(meetingId, { hasAudio, saveAnalytics })
  }

  handleUnsavedMeetingSaved({
    meetingId,
    owner,
    recordingTrainingConsent: consent,
    shouldRequestDecision
  }: SavedMeeting): void {
    const meeting = this.#endedMeetings.get(meetingId)
    if (!meeting) return
    // Removed before anything is told, so a second report of the same save stops at the check
    // above.
    this.#endedMeetings.delete(meetingId)
    const { hasAudio, saveAnalytics } = meeting
    // A meeting that failed first and was saved later counts as failed only, but the prompt below
    // still comes.
    if (saveAnalytics) this.#send(saveAnalytics.success)
    if (!shouldRequestDecision) return
    this.#options.decisions.requestRecordingArtifactDecisionPromptIfNeeded({
      meetingId,
      owner,
      hasAudio,
      consent
    })
  }

  handleUnsavedMeetingSaveFailed({
    meetingId,
    error
  }: {
    readonly meetingId: string
    readonly error: string
  }): void {
    const meeting = this.#endedMeetings.get(meetingId)
    if (!meeting?.saveAnalytics) return
    // The entry stays because a later save needs its `hasAudio` for the prompt.
    this.#endedMeetings.set(meetingId, { ...meeting, saveAnalytics: null })
    this.#options.diagnostics.recordMeetingDiagnosticsEvent({
      meetingId,
      name: "meeting_note.save_failed",
      level: "error",
      details: { error }
    })
    this.#send(meeting.saveAnalytics.error)
  }

  handleUnsavedMeetingDropped(meetingId: string): void {
    this.#endedMeetings.delete(meetingId)
  }

  #send({ name, properties }: AnalyticsEvent): void {
    this.#options.track(name, properties)
  }
}
