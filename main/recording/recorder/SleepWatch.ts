import { setTimeout as pause } from "node:timers/promises"
import type { Power } from "#desktop-shell"
import type { RecordingSessionManager } from "../session/index.ts"

/** After a longer sleep the meeting may be over. */
const SHORT_SLEEP_MS = 5 * 60_000
/** Some microphones come back later than the machine. */
const MAX_ATTEMPTS = 10
const RETRY_DELAY_MS = 2000

type Session = Pick<
  RecordingSessionManager,
  "askForEnd" | "isRecording" | "pauseRecording" | "resumeRecording"
>

/** A machine that sleeps hears nothing: its recording pauses, and goes on where the meeting still may. */
export class SleepWatch {
  readonly #power: Pick<Power, "off" | "on">
  readonly #session: Session
  #asleepSince: number | null = null
  #pausing: Promise<void> | null = null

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
    this.#pausing = this.#session.pauseRecording("sleep")
  }

  #handleResume = async (): Promise<void> => {
    const since = this.#asleepSince
    this.#asleepSince = null
    if (since === null) return
    const isShort = Date.now() - since < SHORT_SLEEP_MS
    // The machine may have fallen asleep in the middle of it.
    await this.#pausing
    if (!isShort || !(await this.#goOn())) this.#session.askForEnd()
  }

  async #goOn(): Promise<boolean> {
    for (let attempt = 1; attempt <= MAX_ATTEMPTS; attempt++) {
      if (await this.#session.resumeRecording("sleep")) return true
      await pause(RETRY_DELAY_MS)
    }
    return false
  }
}
