import type { Preventable } from "#desktop-shell"
import { getLogger } from "../../../base/telemetry/index.ts"
import { withOperationTimeout } from "../../unsaved-meetings/index.ts"
import { RECORDING_FLOW } from "../recordingConstants.ts"
import type { RecordingSessionManager } from "../RecordingSessionManager.ts"

const log = getLogger("recording")

export interface SessionEndOptions {
  readonly session: Pick<
    RecordingSessionManager,
    "isActive" | "finalizeRecording" | "getPendingRecordingEnd"
  >
  readonly appState: { readonly markSessionEnding: () => void }
  readonly quit: () => void
}

/** Lets nobody log off over a meeting that is being recorded, or that isn't on the disk as a whole yet. */
export class SessionEndGuard {
  readonly #options: SessionEndOptions
  #isSaving = false
  /** What a service that never answers has kept open for too long. */
  #givenUp: Promise<void> | null = null

  constructor(options: SessionEndOptions) {
    this.#options = options
  }

  /** True when the guard has taken the end over. `settleCodeTurn` comes after the recording, and before the end. */
  handleSessionEndWhileRecording = (
    event: Preventable,
    settleCodeTurn: () => Promise<void>
  ): boolean => {
    if (!this.#isSaving && !this.#hasWork()) return false
    this.#options.appState.markSessionEnding()
    event.preventDefault()
    if (!this.#isSaving) void this.saveThenQuit(settleCodeTurn)
    return true
  }

  /** An ordinary quit waits for the meeting, too. */
  handleQuitWhileRecording = (event: Preventable): void => {
    if (event.defaultPrevented || !(this.#isSaving || this.#hasWork())) return
    event.preventDefault()
    if (!this.#isSaving) void this.saveThenQuit(() => Promise.resolve())
  }

  async saveThenQuit(settleCodeTurn: () => Promise<void>): Promise<void> {
    const { session, quit } = this.#options
    this.#isSaving = true
    try {
      if (session.isActive()) await session.finalizeRecording()
      await this.#waitForRecordingEnd()
    } catch (error) {
      log.error("Failed to finalize recording before the session ended", { error })
    } finally {
      this.#isSaving = false
    }
    try {
      await settleCodeTurn()
    } catch (error) {
      log.error("Failed to settle the local Code tasks before the session ended", { error })
    }
    quit()
  }

  #hasWork(): boolean {
    const { session } = this.#options
    const pending = session.getPendingRecordingEnd()
    return session.isActive() || (pending !== null && pending !== this.#givenUp)
  }

  /** Sound and words lie on the disk by then: what is left is the service's last word. */
  async #waitForRecordingEnd(): Promise<void> {
    const pending = this.#options.session.getPendingRecordingEnd()
    if (!pending) return
    try {
      await withOperationTimeout({
        operation: () => pending,
        timeoutMs: RECORDING_FLOW.RECORDING_END_QUIT_TIMEOUT_MS,
        timeoutMessage: "Timed out waiting for the recording's end work"
      })
    } catch (error) {
      this.#givenUp = pending
      log.warn("Recording end work did not finish in time; quitting anyway", { error })
    }
  }
}
