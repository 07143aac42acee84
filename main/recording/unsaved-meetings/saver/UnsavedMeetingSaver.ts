/*
 * Takes ended meetings from the store to the service and deletes each from the store once the
 * service has it. Identity changes, releases and retries end in #consider, which starts a save for
 * waiting meetings without an entry in #progress; that entry prevents a second save beside the
 * first. An attempt goes through start, sound, finish and late title in this order, and records
 * start and uploads in the store, so that a later attempt goes on from there. Errors become a
 * SaveFailure, whose isPassing decides between a timer and giving up.
 */
import type { AccountIdentity } from "#shared/desktop/account/index.ts"
import type { MeetingSaveState } from "#shared/desktop/recording/rpc.ts"
import { computeBackoffDelay, readCallError } from "#shared/helpers/retry/index.ts"
import { getLogger } from "../../../base/telemetry/index.ts"
import {
  findMeetingCall,
  finishMeetingCall,
  renameMeetingCall,
  type NamedOwner,
  type RecordingClient,
  type RecordingTrainingConsent
} from "../service-calls/meetingCalls.ts"
import { MeetingService } from "../service-calls/MeetingService.ts"
import { isSameMeetingOwner } from "../store/applyIdentityReport.ts"
import { buildFinishMeetingParams, type UnsavedMeeting } from "../store/unsavedMeeting.ts"
import type { UnsavedMeetings } from "../store/UnsavedMeetings.ts"
import { saveArtifacts, type ArtifactSaving } from "./saveArtifacts.ts"
import { SaveFailure } from "./SaveFailure.ts"

/** Who stopped a meeting so recently still thinks of it. */
const RECENT_MEETING_MS = 10 * 60_000
/**
 * A longer wait that the service names goes beyond this cap, see #plan.
 */
const RETRY = { baseMs: 2000, capMs: 5 * 60_000, jitter: "equal" } as const
const TITLE_REFUSED = "The title of a saved meeting was not taken"

const log = getLogger("recording")

export interface SavedMeeting {
  readonly meetingId: string
  readonly owner: AccountIdentity
  readonly recordingTrainingConsent: RecordingTrainingConsent | null
  /** Whether its owner is there, and may be asked what happens to the sound. */
  readonly shouldRequestDecision: boolean
}

export interface SaverDependencies extends Pick<
  ArtifactSaving,
  "readRecordingArtifact" | "upload"
> {
  readonly store: UnsavedMeetings
  /** Asks the service for this user in this workspace, and for nobody else. */
  readonly openClient: (owner: AccountIdentity, signal: AbortSignal) => RecordingClient
  readonly markMeetingStarted: (meetingId: string, owner: NamedOwner | null) => void
  readonly onSaved: (meeting: SavedMeeting) => void
  readonly onSaveFailed: (failure: { readonly meetingId: string; readonly error: string }) => void
  /** Nothing more happens by itself. The meeting stays on the disk. */
  readonly onGivenUp: (meeting: UnsavedMeeting) => void
  /** The notes have come without a part of their sound. */
  readonly onSoundRefused: () => void
  readonly onStatesChange: (states: readonly MeetingSaveState[]) => void
  readonly trackEvent: (name: string, properties: Readonly<Record<string, unknown>>) => void
}

/**
 * A waiting entry that #plan made has a timer, a saving one has a running controller, and a failed
 * one has neither.
 */
type Progress = Pick<
  MeetingSaveState,
  "status" | "nextRetryAt" | "failureReason" | "attemptCount"
> & {
  readonly timer?: NodeJS.Timeout
  readonly running?: AbortController
  /** The service has said when to come back. */
  readonly isPutOff?: boolean
}

/**
 * Also shown for meetings without an entry, and spread into each new save, which clears the
 * failure of the attempt before.
 */
const begin: Progress = {
  status: "waiting",
  nextRetryAt: null,
  failureReason: null,
  attemptCount: 0
}

/** Brings meetings that have ended to the service, until it has them. */
export class UnsavedMeetingSaver {
  readonly #dependencies: SaverDependencies
  /**
   * Meetings in here are neither saved nor listed among the states.
   */
  readonly #held = new Set<string>()
  /** Deleted before their recording was over. */
  readonly #discarded = new Set<string>()
  /**
   * An entry of whatever status keeps #consider away from its meeting, a failed one included. To
   * have a meeting tried afresh, its entry must be deleted first.
   */
  readonly #progress = new Map<string, Progress>()
  #identity: AccountIdentity | null = null

  constructor(dependencies: SaverDependencies) {
    this.#dependencies = dependencies
  }

  /** Meetings of others wait until these are there again. */
  setActiveIdentity(identity: AccountIdentity | null): void {
    this.#identity = identity
    if (identity) void this.#adoptMeetings(identity)
    const meetings = this.#dependencies.store.readUnsavedMeetings()
    for (const [id, { running, timer }] of this.#progress) {
      const meeting = meetings.find((one) => one.id === id)
      // Entries also go when their meeting is no longer in the store.
      if (meeting && isSameMeetingOwner(meeting.owner, identity)) continue
      // The aborted save sees its signal and plans no retry, so the entry deleted below doesn't
      // come back.
      running?.abort()
      clearTimeout(timer)
      this.#progress.delete(id)
    }
    this.#consider()
    this.#tellStates()
  }

  /** Early versions of the app didn't write down whose a meeting was. */
  async #adoptMeetings(user: AccountIdentity): Promise<void> {
    const { store } = this.#dependencies
    const ids = store.readUnsavedMeetings().flatMap(({ id, owner }) => (owner.userId ? [] : id))
    for (const id of ids) {
      await this.#ask(user, "Nobody knows yet whose a meeting is", id, async (client) => {
        // A colleague may have signed in first. The service knows only people's own meetings here.
        const place = await findMeetingCall(client, id)
        // The meeting stays without an owner, and is asked about again when an identity is next
        // set.
        if (!place) return
        const owner = { userId: user.userId, ...place }
        await store.changeUnsavedMeeting(id, (meeting) => ({ ...meeting, owner }))
        // Someone else may have signed in during the call. #consider compares with the identity of
        // now, so the meeting then waits for its owner.
        this.#consider()
        this.#tellStates()
      })
    }
  }

  /** It is still being recorded. */
  hold(meetingId: string): void {
    this.#held.add(meetingId)
  }

  release(meetingId: string): void {
    this.#held.delete(meetingId)
    // The hold must be gone by now, or discard would only put the meeting on the list again.
    if (this.#discarded.delete(meetingId)) this.discard(meetingId)
    this.#consider()
  }

  retryNow(meetingId: string): void {
    const progress = this.#progress.get(meetingId)
    if (progress?.running) return
    clearTimeout(progress?.timer)
    // With the entry the attempt count goes too, so the backoff starts over at 1.
    this.#progress.delete(meetingId)
    this.#consider()
  }

  /** The service may be within reach again. */
  retryWaiting(): void {
    // retryNow deletes an entry, and #consider sets it anew as "saving" before the loop goes on.
    // The loop meets it again at the end of the map, and its status then keeps it from a second
    // retry.
    for (const [id, { status, isPutOff }] of this.#progress) {
      if (status === "waiting" && !isPutOff) this.retryNow(id)
    }
  }

  async rename(meetingId: string, title: string): Promise<void> {
    const { store } = this.#dependencies
    // Once the store has let go of a meeting, only the service can change its title. Before that,
    // the store is enough: a save that is already under way reads the title again at its end.
    if (!store.find(meetingId)) {
      await this.#renameSavedMeeting(meetingId, title)
      return
    }
    await store.changeUnsavedMeeting(meetingId, (meeting) => ({
      ...meeting,
      title,
      generateTitle: title.trim() === ""
    }))
    this.#tellStates()
  }

  /** The service got it a moment ago, while its title was still being typed. */
  async #renameSavedMeeting(id: string, title: string): Promise<void> {
    if (!this.#identity) return
    await this.#ask(this.#identity, TITLE_REFUSED, id, (client) =>
      renameMeetingCall(client, { id, title })
    )
  }

  /** Outside of a save, and once. */
  async #ask(
    user: AccountIdentity,
    failure: string,
    meetingId: string,
    act: (client: RecordingClient) => Promise<void>
  ): Promise<void> {
    // Aborted in any case at the end, so that nothing bound to the client's signal outlives the
    // question. Errors are logged and go no further, which lets #adoptMeetings carry on with the
    // next meeting.
    const asking = new AbortController()
    try {
      await act(this.#dependencies.openClient(user, asking.signal))
    } catch (error) {
      log.warn(failure, { meetingId, error })
    } finally {
      asking.abort()
    }
  }

  /** Its owner has deleted the meeting. */
  discard(meetingId: string): void {
    const meeting = this.#dependencies.store.find(meetingId)
    if (!meeting) return
    // While the recording runs, the wish is only noted; release calls this method again and
    // carries it out.
    if (this.#held.has(meetingId)) {
      this.#discarded.add(meetingId)
      return
    }
    const { running, timer } = this.#progress.get(meetingId) ?? {}
    // Before the meeting is forgotten, so that an attempt under way stops at its next check of the
    // signal.
    running?.abort()
    clearTimeout(timer)
    this.#forget(meeting)
  }

  /** Of the meetings whose owner is there. */
  get meetingSaveStates(): readonly MeetingSaveState[] {
    return this.#waitingMeetings().map((meeting) => {
      const { id, title, startedAt, pendingStart } = meeting
      // Until the service knows the meeting, its event lies in pendingStart; #start moves it to
      // the meeting itself.
      const calendarEvent = pendingStart?.calendarEvent ?? meeting.calendarEvent
      const { status, nextRetryAt, failureReason, attemptCount } = this.#progress.get(id) ?? begin
      return {
        meetingId: id,
        title: title || (calendarEvent?.title ?? null),
        isKnownToService: !pendingStart,
        startedAt,
        status,
        nextRetryAt,
        failureReason,
        attemptCount
      }
    })
  }

  stop(): void {
    for (const { running, timer } of this.#progress.values()) {
      running?.abort()
      clearTimeout(timer)
    }
    this.#progress.clear()
    // Without an identity, a late release finds no meeting to save.
    this.#identity = null
  }

  #waitingMeetings(): readonly UnsavedMeeting[] {
    return this.#dependencies.store
      .readUnsavedMeetings()
      .filter(({ id, owner }) => !this.#held.has(id) && isSameMeetingOwner(owner, this.#identity))
  }

  #consider(): void {
    for (const { id, owner } of this.#waitingMeetings()) {
      // #save sets its entry before it first awaits, so a further call of #consider already sees
      // it.
      if (!this.#progress.has(id) && isSameMeetingOwner(owner, this.#identity)) {
        void this.#save(id, this.#identity, 1)
      }
    }
  }

  async #save(id: string, owner: AccountIdentity, attemptCount: number): Promise<void> {
    const running = new AbortController()
    this.#note(id, { ...begin, status: "saving", attemptCount, running })
    try {
      await this.#attempt(id, owner, running.signal)
    } catch (error) {
      // An abort before this point came from a change of identity, a deletion or stop. Planning a
      // retry then would bring back an entry that they have removed. The abort in the finally
      // block has to come after this check, or no failure would ever be planned.
      if (!running.signal.aborted) this.#plan(id, owner, attemptCount, SaveFailure.of(error))
    } finally {
      // What follows the account for it ends with it.
      running.abort()
    }
  }

  #plan(id: string, owner: AccountIdentity, attemptCount: number, failure: SaveFailure): void {
    const { isPassing, reason, retryAfterMs, message } = failure
    log.warn("unsaved_meeting_not_saved", { meetingId: id, reason, isPassing, error: message })
    this.#dependencies.onSaveFailed({ meetingId: id, error: message })
    const failed = { attemptCount, failureReason: reason }
    if (!isPassing) {
      // The entry stays, so that #consider leaves the meeting alone until retryNow or a change of
      // identity removes it.
      this.#note(id, { ...failed, status: "failed", nextRetryAt: null })
      const meeting = this.#dependencies.store.find(id)
      if (meeting) this.#dependencies.onGivenUp(meeting)
      return
    }
    // The longer one counts: if the service names 60 seconds and the backoff comes to 2, the next
    // attempt starts after 60.
    const delayMs = Math.max(retryAfterMs ?? 0, computeBackoffDelay(attemptCount, RETRY))
    // Goes past #consider, which the waiting entry would stop, and carries the attempt count on.
    const timer = setTimeout(() => void this.#save(id, owner, attemptCount + 1), delayMs)
    const nextRetryAt = Date.now() + delayMs
    const isPutOff = retryAfterMs !== null
    this.#note(id, { ...failed, status: "waiting", nextRetryAt, timer, isPutOff })
  }

  async #attempt(id: string, owner: AccountIdentity, signal: AbortSignal): Promise<void> {
    const { store, openClient, onSaved, onSoundRefused, trackEvent } = this.#dependencies
    const client = openClient(owner, signal)
    // Reads the meeting anew for each step, since titles, uploads and the start change in the
    // store meanwhile. It is also where an aborted attempt stops between steps.
    const read = (): UnsavedMeeting => {
      signal.throwIfAborted()
      const meeting = store.find(id)
      if (!meeting) throw new SaveFailure("Gone", { reason: "storage", isPassing: false })
      return meeting
    }
    await this.#start(read(), client)
    await this.#startAgainWhenForgotten(id, () =>
      saveArtifacts(read().recordingArtifacts, {
        ...this.#dependencies,
        meetingId: id,
        hasWords: read().transcript.length > 0,
        client,
        keep(artifact) {
          // An upload may end after the abort, when its result must no longer be written down.
          signal.throwIfAborted()
          void store.changeUnsavedMeeting(id, (meeting) => ({
            ...meeting,
            recordingArtifacts: meeting.recordingArtifacts.map((one) =>
              one.channel === artifact.channel ? artifact : one
            )
          }))
        }
      })
    )
    // Kept as it was sent: its title is what sendLateTitle compares later ones with.
    const meeting = read()
    const answer = await this.#startAgainWhenForgotten(id, () => finish(meeting, client))
    // Without an answer an earlier run has finished the meeting, and nobody knows with which
    // title. Null then has the current one sent, if there is one.
    await sendLateTitle(client, read, answer ? meeting.title : null)
    // The last chance to stop. Nothing is awaited from here on, so no abort can come between
    // deleting the meeting and telling of it.
    signal.throwIfAborted()
    const endedForMs =
      Date.now() - Date.parse(meeting.stoppedAt ?? meeting.endedAt ?? meeting.checkpointedAt)
    this.#forget(meeting)
    log.info("unsaved_meeting_saved", { meetingId: id, endedForMs })
    // Only the run that got the answer tells of it, not one that found the meeting finished
    // already.
    if (answer && meeting.recordingArtifacts.some(({ isLeftOut }) => isLeftOut)) onSoundRefused()
    onSaved({
      meetingId: id,
      owner,
      recordingTrainingConsent: answer?.recordingTrainingConsent ?? null,
      shouldRequestDecision: endedForMs < RECENT_MEETING_MS
    })
    trackEvent("meeting.unsaved_meeting.saved", {
      meeting_id: id,
      save_delay_ms: endedForMs,
      is_cut_short_by_crash: meeting.isCutShortByCrash === true
    })
  }

  async #start(
    { id, startedAt, pendingStart }: UnsavedMeeting,
    client: RecordingClient
  ): Promise<void> {
    if (!pendingStart) return
    const { calendarEvent } = pendingStart
    const answer = await new MeetingService(client).startMeeting({ id, startedAt, calendarEvent })
    // A conflict means that the service has the meeting, as after a run that died before it heard
    // the answer. It counts as started, but brings no owner along.
    if (!answer.success && answer.code !== "CONFLICT") {
      const isPassing = answer.code !== "BAD_REQUEST" && answer.code !== "FORBIDDEN"
      throw new SaveFailure(answer.error, {
        reason: isPassing ? "offline" : "refused",
        isPassing
      })
    }
    this.#dependencies.markMeetingStarted(id, answer.success ? answer.owner : null)
    // The event moves out of pendingStart, where #startAgainWhenForgotten would otherwise not find
    // it for a second start.
    await this.#dependencies.store.changeUnsavedMeeting(id, (meeting) =>
      withoutPendingStart({ ...meeting, calendarEvent })
    )
    log.info("unsaved_meeting_started", { meetingId: id })
  }

  /** A service that has lost a meeting gets all of it again at the next try, from its start on. */
  async #startAgainWhenForgotten<Result>(id: string, step: () => Promise<Result>): Promise<Result> {
    try {
      return await step()
    } catch (error) {
      // A SaveFailure comes back as it is and any other error gets wrapped, so in both cases the
      // service's own error is the cause.
      const { cause } = SaveFailure.of(error)
      if (readCallError(cause).data["code"] !== "NOT_FOUND") throw error
      // Undoes what #start and the uploads have recorded: with pendingStart back and each upload
      // gone, the next attempt repeats both. The count of failures stays, so a sound file that
      // keeps failing is still left out in the end.
      await this.#dependencies.store.changeUnsavedMeeting(id, (meeting) => ({
        ...meeting,
        pendingStart: { calendarEvent: meeting.calendarEvent ?? null },
        recordingArtifacts: meeting.recordingArtifacts.map(({ upload: _lost, ...sound }) => sound)
      }))
      throw new SaveFailure("The service has forgotten the meeting", {
        reason: "offline",
        isPassing: true,
        cause
      })
    }
  }

  #forget(meeting: UnsavedMeeting): void {
    const { store } = this.#dependencies
    store.deleteUnsavedMeeting(meeting.id)
    store.deleteRecordingArtifacts(meeting)
    this.#progress.delete(meeting.id)
    this.#tellStates()
  }

  #note(id: string, progress: Progress): void {
    this.#progress.set(id, progress)
    this.#tellStates()
  }

  #tellStates(): void {
    this.#dependencies.onStatesChange(this.meetingSaveStates)
  }
}

/** Brings a title along that was typed while the service took the meeting. */
async function sendLateTitle(
  client: RecordingClient,
  read: () => UnsavedMeeting,
  sentTitle: string | null
): Promise<void> {
  const { id, title } = read()
  // Ends the recursion: after "Harbour" was sent, the store is read again, and only a title that
  // differs by then is sent too.
  if (!title || title === sentTitle) return
  try {
    await renameMeetingCall(client, { id, title })
  } catch (error) {
    // Repeats the whole attempt later. A finish that is then answered with a conflict leads back
    // here, and the title is sent again.
    if (SaveFailure.of(error).isPassing) throw error
    // The service has the meeting, or its owner has deleted it there.
    log.warn(TITLE_REFUSED, { meetingId: id, error })
    return
  }
  await sendLateTitle(client, read, title)
}

/** Null when the service has the meeting: an earlier run died before it heard so. */
async function finish(
  meeting: UnsavedMeeting,
  client: RecordingClient
): Promise<Awaited<ReturnType<typeof finishMeetingCall>> | null> {
  try {
    return await finishMeetingCall(client, buildFinishMeetingParams(meeting))
  } catch (error) {
    if (readCallError(error).data["code"] === "CONFLICT") return null
    throw error
  }
}

function withoutPendingStart(meeting: UnsavedMeeting): UnsavedMeeting {
  // A missing pendingStart is what marks a meeting as known to the service.
  const { pendingStart: _started, ...started } = meeting
  return started
}
