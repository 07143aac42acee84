const MINUTE_MS = 60_000
const INACTIVITY_WARNING_BEFORE_SPEECH_MS = 5 * MINUTE_MS
const INACTIVITY_AUTO_STOP_BEFORE_SPEECH_MS = 15 * MINUTE_MS
const INACTIVITY_WARNING_MS = 10 * MINUTE_MS
const INACTIVITY_AUTO_STOP_MS = 30 * MINUTE_MS

/** They hold seconds, for tests and for whoever looks for a fault. */
const WARNING_BEFORE_SPEECH_SECONDS_ENV = "OSKA_INACTIVITY_WARNING_BEFORE_SPEECH_SECONDS"
const AUTO_STOP_BEFORE_SPEECH_SECONDS_ENV = "OSKA_INACTIVITY_AUTO_STOP_BEFORE_SPEECH_SECONDS"
const WARNING_SECONDS_ENV = "OSKA_INACTIVITY_WARNING_SECONDS"
const AUTO_STOP_SECONDS_ENV = "OSKA_INACTIVITY_AUTO_STOP_SECONDS"

/** "off" lets a silent recording run until it ends by itself, without a question. */
const NO_AUDIO_WARNING_ENV = "OSKA_NO_AUDIO_WARNING"

export interface InactivityWindows {
  /** Silence before the user is asked. */
  readonly warningMs: number
  /** Silence before the recording ends by itself. */
  readonly autoStopMs: number
}

export interface InactivitySchedule {
  readonly beforeSpeech: InactivityWindows
  readonly afterSpeech: InactivityWindows
}

export function resolveInactivityScheduleFromEnv(
  env: NodeJS.ProcessEnv = process.env
): InactivitySchedule {
  const read = (name: string, defaultMs: number): number => {
    const seconds = Number(env[name])
    return seconds > 0 && Number.isFinite(seconds) ? seconds * 1000 : defaultMs
  }
  return {
    beforeSpeech: {
      warningMs: read(WARNING_BEFORE_SPEECH_SECONDS_ENV, INACTIVITY_WARNING_BEFORE_SPEECH_MS),
      autoStopMs: read(AUTO_STOP_BEFORE_SPEECH_SECONDS_ENV, INACTIVITY_AUTO_STOP_BEFORE_SPEECH_MS)
    },
    afterSpeech: {
      warningMs: read(WARNING_SECONDS_ENV, INACTIVITY_WARNING_MS),
      autoStopMs: read(AUTO_STOP_SECONDS_ENV, INACTIVITY_AUTO_STOP_MS)
    }
  }
}

export const isNoAudioWarningEnabled = (env: NodeJS.ProcessEnv = process.env): boolean =>
  env[NO_AUDIO_WARNING_ENV] !== "off"

export interface InactivityListener {
  readonly onWarning: () => void
  readonly onTimeout: (autoStopMs: number) => void
}

/** Measures for how long nothing was said, as far as that can be told: silence counts only while words would arrive. */
export class InactivityTimers {
  hasSpeech = false
  readonly #schedule: InactivitySchedule
  readonly #listener: InactivityListener
  #silentMs = 0
  #warnings = 0

  constructor(schedule: InactivitySchedule, listener: InactivityListener) {
    this.#schedule = schedule
    this.#listener = listener
  }

  get windows(): InactivityWindows {
    return this.hasSpeech ? this.#schedule.afterSpeech : this.#schedule.beforeSpeech
  }

  noteSpeech(): void {
    this.hasSpeech = true
    this.reset()
  }

  /** Somebody is there. */
  reset(): void {
    this.#silentMs = 0
    this.#warnings = 0
  }

  /** Time has passed in which words would have arrived. */
  pass(elapsedMs: number): void {
    const { warningMs, autoStopMs } = this.windows
    this.#silentMs += elapsedMs
    if (this.#silentMs >= autoStopMs) {
      this.reset()
      this.#listener.onTimeout(autoStopMs)
      return
    }
    const warnings = Math.floor(this.#silentMs / warningMs)
    if (warnings <= this.#warnings) return
    this.#warnings = warnings
    this.#listener.onWarning()
  }
}
