/*
 * Takes a meeting from the end of its recording to the service. `hold` keeps the saver off a
 * meeting while it is recorded, and `release` hands it over. What comes of saving goes to
 * `EndedMeetings` and, where people have to know, to the alerts. A decision about a recording goes
 * round: `ArtifactDecisions` has the alert shown, gets the answer back from it and passes the
 * consent to `ConsentAnswers`. `setActiveIdentity` tells the saver and the consents who is there,
 * and clears the screen when the user is another one.
 */
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import type { MeetingSaveState } from "#shared/desktop/recording/rpc.ts"
import type { LiveTranscriptSegment } from "#shared/records/meetings/liveTranscript.ts"
import type { SettingsStore } from "../../base/settings/index.ts"
import { getLogger, trackUnsafe } from "../../base/telemetry/index.ts"
import type { Alerts } from "../../desktop/alerts/index.ts"
import type { MeetingDiagnostics } from "../diagnostics/index.ts"
import { ArtifactDecisions, ConsentAnswers, EndedMeetings } from "../session/index.ts"
import {
  getSessionsFolder,
  MeetingService,
  readRecordingArtifactSessionFile,
  UnsavedMeetings,
  UnsavedMeetingSaver,
  UnwrittenSound
} from "../unsaved-meetings/index.ts"
import { RecorderAlerts } from "./RecorderAlerts.ts"
import type { ServiceAccess } from "./ServiceAccess.ts"

const log = getLogger("recording")

interface MeetingSavingOptions {
  /** Of the meetings that the service doesn't have yet. */
  readonly folder: string
  readonly settings: SettingsStore
  readonly alerts: Pick<Alerts, "raise">
  readonly service: ServiceAccess
  readonly diagnostics: MeetingDiagnostics
  readonly onStatesChange: (saveStates: readonly MeetingSaveState[]) => void
}

/** What becomes of a meeting after its recording: the service gets it, and its owner hears what they have to know. */
export class MeetingSaving {
  readonly store: UnsavedMeetings
  readonly saver: UnsavedMeetingSaver
  readonly alerts: RecorderAlerts
  readonly unwrittenSound: UnwrittenSound
  readonly #decisions: ArtifactDecisions
  readonly #endedMeetings: EndedMeetings
  readonly #consents: ConsentAnswers
  /** Whoever is there now. */
  #identity: AccountIdentity | null = null
  /** Also after they have signed out. */
  #lastUserId: string | null = null

  /**
   * The parts need each other in a circle: decisions show alerts, alerts call the saver, the saver
   * reports to the ended meetings, and those hold the decisions. It works because the arrow
   * functions read the fields only when called. Passing `this.alerts` itself to the decisions
   * would hand over undefined.
   */
  constructor(options: MeetingSavingOptions) {
    const { folder, settings, alerts, service, diagnostics, onStatesChange } = options
    this.store = new UnsavedMeetings(folder)
    // Tells whether a stored meeting still refers to the file. The store is read anew at each
    // call, since its meetings change while this object lives.
    this.unwrittenSound = new UnwrittenSound((filePath) =>
      this.store
        .readUnsavedMeetings()
        .flatMap(({ recordingArtifacts }) => recordingArtifacts)
        .some((artifact) => artifact.filePath === filePath)
    )
    this.#consents = new ConsentAnswers({
      settings,
      openService: (owner, signal) => new MeetingService(service.openClient(owner, signal))
    })
    this.#decisions = new ArtifactDecisions({
      showArtifactDecision: (decision) => this.alerts.showArtifactDecision(decision),
      sendConsent: (consent) => this.#consents.add(consent)
    })
    this.alerts = new RecorderAlerts({
      alerts,
      retrySave: (meetingId) => this.saver.retryNow(meetingId),
      resolveDecision: (answer) => this.#decisions.resolveRecordingArtifactDecision(answer)
    })
    this.#endedMeetings = new EndedMeetings({
      diagnostics,
      decisions: this.#decisions,
      track: trackUnsafe
    })
    this.saver = new UnsavedMeetingSaver({
      store: this.store,
      openClient: service.openClient,
      readRecordingArtifact: (path) =>
        this.unwrittenSound.complete(path, (filePath) =>
          readRecordingArtifactSessionFile({ tempDir: getSessionsFolder(folder), filePath })
        ),
      upload: service.upload,
      markMeetingStarted: (meetingId) => log.debug("The service knows the meeting", { meetingId }),
      onSaved: (meeting) => this.#endedMeetings.handleUnsavedMeetingSaved(meeting),
      onSaveFailed: (failure) => this.#endedMeetings.handleUnsavedMeetingSaveFailed(failure),
      // The ended meeting is dropped before its owner is told. The alert isn't awaited, because
      // its promise settles only when the alert is gone.
      onGivenUp: (meeting) => {
        this.#endedMeetings.handleUnsavedMeetingDropped(meeting.id)
        void this.alerts.tellSaveFailed(meeting)
      },
      onSoundRefused: () => this.alerts.tellSoundRefused(),
      onStatesChange,
      trackEvent: trackUnsafe
    })
  }

  get identity(): AccountIdentity | null {
    return this.#identity
  }

  /** It is being recorded. */
  hold(meetingId: string): void {
    this.saver.hold(meetingId)
  }

  /**
   * The note has to come before the release: from then on the saver may report an outcome to
   * `#endedMeetings`, which should know by then whether there is sound. One finalized artifact
   * among several is enough, and a meeting that isn't in the store counts as one without sound.
   */
  release(meetingId: string): void {
    const artifacts = this.store.find(meetingId)?.recordingArtifacts ?? []
    const hasAudio = artifacts.some(({ finalized }) => finalized)
    this.#endedMeetings.note(meetingId, hasAudio)
    this.saver.release(meetingId)
  }

  /** Of a meeting that waits, from one segment on. What others have said here is nothing for whoever signs in next. */
  readTranscript(meetingId: string, from: number): readonly LiveTranscriptSegment[] {
    const meeting = this.store.find(meetingId)
    // With no such meeting and nobody signed in, both sides are undefined and thus equal, so the
    // next line has to test `meeting` too. For an own meeting of five segments, `from` 3 gives the
    // last two and `from` 5 an empty list.
    const isOwn = meeting?.owner.userId === this.#identity?.userId
    return meeting && isOwn ? meeting.transcript.slice(from) : []
  }

  setActiveIdentity(identity: AccountIdentity | null): void {
    this.#identity = identity
    // Compared with the last user, not with the identity just before. If A signs out and comes
    // back, the alerts stay. If B comes after A, they are closed, although nobody was there in
    // between.
    if (identity && identity.userId !== this.#lastUserId) {
      this.#lastUserId = identity.userId
      // What stands on the screen is meant for somebody else.
      this.#decisions.resolvePendingRecordingArtifactDecisionToDefault("other_user_signed_in")
      this.alerts.closeSaveFailures()
    }
    this.saver.setActiveIdentity(identity)
    this.#consents.setActiveIdentity(identity)
  }

  stop(): void {
    this.unwrittenSound.stop()
    this.saver.stop()
    this.#consents.stop()
  }
}
