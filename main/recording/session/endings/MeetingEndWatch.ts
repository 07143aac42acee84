import { getLogger } from "../../../base/telemetry/index.ts"
import type { RecordingSessionManager } from "../RecordingSessionManager.ts"

/** Programs let go of the microphone when people change it, and when they join another room. */
const AUTO_END_DEBOUNCE_MS = 5000

const log = getLogger("recording")

interface WatchOptions {
  readonly session: Pick<
    RecordingSessionManager,
    | "confirmEnd"
    | "getMeetingId"
    | "getMeetingRecordingState"
    | "isAutoEndConfirmation"
    | "isMeetingLikelyOver"
    | "isRecording"
    | "resumeRecording"
  >
  readonly refreshCalendar: () => void
}

/** Asks whether a meeting is over once no program listens to the microphone any more. */
export class MeetingEndWatch {
  readonly #options: WatchOptions
  #debounce: NodeJS.Timeout | undefined
  #check: symbol | null = null
  #isDeciding = false

  constructor(options: WatchOptions) {
    this.#options = options
  }

  handleMicQuiet(): void {
    const { session } = this.#options
    const meetingId = session.getMeetingId()
    if (!session.isRecording() || !meetingId) {
      log.debug("Mic deactivated while not recording")
      return
    }
    if (this.#debounce || this.#check) return
    log.info("Mic deactivated during recording, waiting before auto end confirmation")
    this.#debounce = setTimeout(() => {
      this.#debounce = undefined
      void this.#confirmMeetingEnd(meetingId)
    }, AUTO_END_DEBOUNCE_MS)
  }

  /** Somebody talks again: the meeting was not over. */
  async handleMicReturn(): Promise<void> {
    clearTimeout(this.#debounce)
    this.#debounce = undefined
    this.#check = null
    if (this.#options.session.isAutoEndConfirmation()) await this.#handleMicReturnDuringAutoEnd()
  }

  async #handleMicReturnDuringAutoEnd(): Promise<void> {
    if (this.#isDeciding) {
      log.debug("Already deciding what the returning mic means, ignoring")
      return
    }
    this.#isDeciding = true
    try {
      await this.#options.session.resumeRecording("recorder_window")
    } finally {
      this.#isDeciding = false
    }
  }

  async #confirmMeetingEnd(meetingId: string): Promise<void> {
    if (this.#cancelsAutoEndConfirmation(meetingId)) return
    const { session, refreshCalendar } = this.#options
    const check = Symbol("check")
    this.#check = check
    const isLikelyOver = await session.isMeetingLikelyOver()
    if (this.#check !== check) return
    this.#check = null
    if (!isLikelyOver || this.#cancelsAutoEndConfirmation(meetingId)) return
    log.info("Mic remained deactivated, showing auto end confirmation")
    refreshCalendar()
    await session.confirmEnd("recorder_window")
  }

  #cancelsAutoEndConfirmation(meetingId: string): boolean {
    const { session } = this.#options
    const recordingState = session.getMeetingRecordingState()
    if (recordingState === "recording" && session.getMeetingId() === meetingId) return false
    const reason = "recording_state_changed"
    log.info("Auto end confirmation cancelled", { reason, recordingState })
    return true
  }
}
