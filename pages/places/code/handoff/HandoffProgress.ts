/*
 * Keeps a handoff in memory and in storage while it is being written, sent and perhaps sent again.
 * Two drafts carry it: `submittedDraft` holds what was last sent, `draft` what is written before
 * the first sending or behind a running one. Changes before the session exists read the storage,
 * merge and write back, and listeners hear of the new state. A submission ends in
 * `creationFailed`, which allows another, or in `sessionCreated`, which empties the storage and
 * sends later drafts to the session.
 */
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import {
  readSessionHandoff,
  removeSessionHandoff,
  withLiveFields,
  withoutLiveFields,
  writeSessionHandoff,
  type HandoffDraft,
  type HandoffStorage,
  type SessionHandoff
} from "./SessionHandoff.ts"

export interface HandoffTelemetry {
  readonly submitted: (isRetry: boolean) => void
  readonly failed: (stage: string) => void
  readonly succeeded: (sessionId: string) => void
}

export interface HandoffState {
  /** Undefined for one that nobody knows. */
  readonly handoff: SessionHandoff | undefined
  /**
   * True from a stored submission until it fails. Success leaves it true.
   */
  readonly isSubmitting: boolean
  /** The storage has lost it, or takes nothing more. */
  readonly hasStorageError: boolean
}

export interface HandoffProgressOptions {
  readonly id: string
  readonly storage: HandoffStorage
  readonly telemetry: HandoffTelemetry
  /** Takes what is left of the draft, once there is a session. */
  readonly setSessionDraft: (sessionId: string, draft: HandoffDraft) => void
}

/** While a message is on its way, and before the first one, people write in `draft`. */
export const getEditableDraft = (
  { submittedDraft }: SessionHandoff,
  isSubmitting: boolean
): "draft" | "submittedDraft" => (submittedDraft && !isSubmitting ? "submittedDraft" : "draft")

/** Keeps a handed-over draft until there is a session that holds it, whatever happens in between. */
export class HandoffProgress {
  #state: HandoffState
  /**
   * Lets a failure be told once for each submission, however often it is reported.
   */
  #isPending = false
  /**
   * Once set, drafts go to this session and no longer to the storage.
   */
  #sessionId: string | undefined
  readonly #options: HandoffProgressOptions
  readonly #listeners = new Listeners()

  constructor(options: HandoffProgressOptions) {
    this.#options = options
    const handoff = readSessionHandoff(options.storage, options.id)
    // A handoff that can't be read at the start already counts as a storage error.
    this.#state = { handoff, isSubmitting: false, hasStorageError: !handoff }
  }

  /**
   * Gives the same object until something changes. As an arrow function it can be passed on
   * without its instance.
   */
  readonly getState = (): HandoffState => this.#state

  readonly subscribe = this.#listeners.subscribe

  /**
   * The storage decides whether the handoff still exists, and memory adds the files and
   * annotations that the storage does not hold. Undefined when the entry is gone, even if memory
   * still has it.
   */
  readonly read = (): SessionHandoff | undefined => {
    const stored = readSessionHandoff(this.#options.storage, this.#options.id)
    const live = this.#state.handoff
    return (
      stored && {
        ...stored,
        draft: withLiveFields(stored.draft, live?.draft),
        submittedDraft:
          stored.submittedDraft && withLiveFields(stored.submittedDraft, live?.submittedDraft)
      }
    )
  }

  /** False when it was not written. */
  readonly update = (fields: Partial<SessionHandoff>): boolean => {
    const { storage, id } = this.#options
    const known = this.read()
    const handoff = known && { ...known, ...fields }
    const isWritten = handoff !== undefined && writeSessionHandoff(storage, id, handoff)
    // On failure the former handoff stays in memory and only the error is set. A later success
    // does not take the error back.
    this.#change(isWritten ? { handoff } : { hasStorageError: true })
    return isWritten
  }

  readonly setDraft = (draft: HandoffDraft): void => {
    const { handoff, isSubmitting } = this.#state
    if (this.#sessionId !== undefined) {
      this.#options.setSessionDraft(this.#sessionId, draft)
      // Keeps the state current without writing, since the stored entry was removed when the
      // session came.
      if (handoff) this.#change({ handoff: { ...handoff, draft } })
      return
    }
    const known = this.read()
    this.update({ [known ? getEditableDraft(known, isSubmitting) : "draft"]: draft })
  }

  /** False when the message could not be kept: then it must not be sent. */
  readonly submit = (message: HandoffDraft["message"]): boolean => {
    const known = this.read()
    if (!known) {
      this.#change({ hasStorageError: true })
      return false
    }
    const { draft, submittedDraft } = known
    const isRetry = submittedDraft !== null
    // The first sending moves the message into `submittedDraft` and leaves a `draft` with the same
    // connectors but no text, files or annotations. A retry replaces only the submitted message,
    // so "And then", written during the first attempt, stays in `draft`.
    const isKept = this.update({
      submittedDraft: { ...(submittedDraft ?? draft), message },
      draft: isRetry ? draft : { ...withoutLiveFields(draft), message: [] }
    })
    if (!isKept) return false
    this.#isPending = true
    this.#options.telemetry.submitted(isRetry)
    this.#change({ isSubmitting: true })
    return true
  }

  /** The sent draft can be changed, and sent again. */
  readonly creationFailed = (fields: Partial<HandoffDraft>): void => {
    if (this.#isPending) {
      this.#isPending = false
      this.#options.telemetry.failed("session_creation")
    }
    // If the storage has lost the entry, memory still tells what was sent, but `update` then fails
    // and sets the error.
    const known = this.read() ?? this.#state.handoff
    const sent = known && (known.submittedDraft ?? known.draft)
    if (sent) this.update({ submittedDraft: { ...sent, ...fields } })
    this.#change({ isSubmitting: false })
  }

  readonly sessionCreated = (sessionId: string): void => {
    const { storage, id, telemetry, setSessionDraft } = this.#options
    const isFirst = this.#sessionId === undefined
    if (isFirst) telemetry.succeeded(sessionId)
    this.#isPending = false
    this.#sessionId = sessionId
    // Must be read before the entry is removed. A second call reports no success and hands over no
    // draft again.
    const left = this.read() ?? this.#state.handoff
    if (left && isFirst) setSessionDraft(sessionId, left.draft)
    removeSessionHandoff(storage, id)
  }

  #change(fields: Partial<HandoffState>): void {
    // A new object each time, so a comparison by identity sees the change.
    this.#state = { ...this.#state, ...fields }
    this.#listeners.tell()
  }
}
