import type { Power } from "#desktop-shell"
import type { RecordingSessionManager } from "../session/index.ts"

/** After a longer sleep the meeting may be over. */
const SHORT_SLEEP_MS = 5 * 60_000

type Session = Pick<
  RecordingSessionManager,
  "askForEnd" | "isRecording" | "pauseRecording" | "resumeRecording"
>

/** A machine that sleeps hears nothing: its recording pauses, and goes on where the meeting still may. */
export class SleepWatch {
  readonly #power: Pick<Power, "off" | "on">
  readonly #session: Session
  #asleepSince: number | null = null

  constructor(power: Pick<Power, "off" | "on">, session: Session) {
    this.#power = power
    this.#session = session
    power.on("suspend", this.#handleSuspend)
    power.on("resume", this.#handleResume)
  }

  stop(): void {
    this.#power.off("suspend", this.#handleSuspend)
    this.#power.off("resume", this.#handleResume)
  }

  #handleSuspend = (): void => {
    if (!this.#session.isRecording()) return
    this.#asleepSince = Date.now()
    void this.#session.pauseRecording("sleep")
  }

  #handleResume = (): void => {
    const since = this.#asleepSince
    this.#asleepSince = null
    if (since === null) return
    if (Date.now() - since < SHORT_SLEEP_MS) void this.#session.resumeRecording("sleep")
    else this.#session.askForEnd()
  }
}
