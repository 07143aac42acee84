import type { RecorderAction, RecorderAPI } from "#shared/desktop/recording/recorderAPI.ts"
import type { AudioLevels, PillState, PromptContext } from "#shared/desktop/recording/states.ts"

export const UI_TIMING = {
  /** Between the end of what is shown and its consequence: what comes meanwhile calls that off. */
  ANIMATION_MS: 160,
  SUCCESS_DISPLAY_MS: 5000,
  PROMPT_AUTO_DISMISS_MS: 20_000,
  CALENDAR_PROMPT_AUTO_DISMISS_MS: 60_000,
  AUTO_END_CONFIRMATION_TIMEOUT_MS: 30_000
} as const

export interface PillView {
  /** Null before anything was recorded or offered. */
  readonly state: PillState | null
  /** Of the recording, in whole seconds. */
  readonly duration: number
  readonly micLevels: AudioLevels
  /** Null while nobody can hear the others. */
  readonly systemLevels: AudioLevels | null
  /** When the levels came, on the page's clock. */
  readonly levelsAtMs: number
  readonly isVisible: boolean
  readonly promptContext: PromptContext | null
  readonly isPromptMenuOpen: boolean
  readonly hasOpenedMeetingChoices: boolean
  readonly isRedesign: boolean
}

const silence = { micLevels: [], systemLevels: [] }

/** These are told once, and go by themselves. */
const outcomes: ReadonlySet<PillState | null> = new Set([
  "success",
  "audio_missing",
  "rate_limited",
  "max_duration_reached"
])

/** After these nothing is left to see, unless the main process says so. */
const lastActions: ReadonlySet<RecorderAction> = new Set(["dismiss", "prompt_timeout", "close"])

/** What the main process tells the small window, and what becomes of it when nobody answers. */
export class PillStore {
  readonly #api: RecorderAPI
  readonly #listeners = new Set<() => void>()
  #view: PillView = {
    state: null,
    duration: 0,
    ...silence,
    levelsAtMs: 0,
    isVisible: false,
    promptContext: null,
    isPromptMenuOpen: false,
    hasOpenedMeetingChoices: false,
    isRedesign: false
  }
  #timeout: ReturnType<typeof setTimeout> | undefined
  #pendingAction: ReturnType<typeof setTimeout> | undefined

  constructor(api: RecorderAPI) {
    this.#api = api
  }

  readonly getView = (): PillView => this.#view

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  /** Hears the main process until the returned function is called. */
  readonly follow = (): (() => void) => {
    const api = this.#api
    const stops = [
      api.onStateChange((state) => this.#showState(state)),
      api.onDurationUpdate((duration) => this.#change({ duration })),
      api.onAudioLevels(({ mic: micLevels, system: systemLevels }) =>
        this.#change({ micLevels, systemLevels, levelsAtMs: performance.now() })
      ),
      api.onPromptContext((promptContext) => {
        this.#change({ promptContext, hasOpenedMeetingChoices: false })
        this.#startTimeout()
      }),
      api.onPromptMenuChange((isPromptMenuOpen) => {
        this.#change({ isPromptMenuOpen })
        this.#startTimeout()
      }),
      api.onRedesignChange((isRedesign) => this.#change({ isRedesign }))
    ]
    return () => {
      stops.forEach((stop) => stop())
      clearTimeout(this.#timeout)
      clearTimeout(this.#pendingAction)
    }
  }

  readonly send: RecorderAPI["sendAction"] = (action, ...calendarEventId) => {
    if (action === "menu" && this.#view.promptContext?.offersMeetingChoices) {
      this.#change({ hasOpenedMeetingChoices: true })
    }
    if (!lastActions.has(action)) {
      this.#api.sendAction(action, ...calendarEventId)
      return
    }
    clearTimeout(this.#timeout)
    clearTimeout(this.#pendingAction)
    this.#change({ isVisible: false })
    this.#pendingAction = setTimeout(() => this.#api.sendAction(action), UI_TIMING.ANIMATION_MS)
  }

  #showState(state: PillState): void {
    clearTimeout(this.#pendingAction)
    this.#change({
      state,
      isVisible: true,
      ...(state === "starting" && { duration: 0, ...silence })
    })
    this.#startTimeout()
  }

  #startTimeout(): void {
    clearTimeout(this.#timeout)
    const wait = getTimeout(this.#view)
    if (wait) this.#timeout = setTimeout(() => this.send(wait.action), wait.ms)
  }

  #change(changes: Partial<PillView>): void {
    this.#view = { ...this.#view, ...changes }
    this.#listeners.forEach((listener) => listener())
  }
}

/** What happens by itself, and when. */
function getTimeout(
  view: PillView
): { readonly action: RecorderAction; readonly ms: number } | null {
  const { state, isVisible, promptContext, isPromptMenuOpen, hasOpenedMeetingChoices } = view
  if (!isVisible) return null
  if (outcomes.has(state)) return { action: "close", ms: UI_TIMING.SUCCESS_DISPLAY_MS }
  if (state === "auto_end_confirmation") {
    return { action: "timeout", ms: UI_TIMING.AUTO_END_CONFIRMATION_TIMEOUT_MS }
  }
  if (state !== "prompt" || isPromptMenuOpen) return null
  const isLong = promptContext?.trigger === "calendar" || hasOpenedMeetingChoices
  return {
    action: "prompt_timeout",
    ms: isLong ? UI_TIMING.CALENDAR_PROMPT_AUTO_DISMISS_MS : UI_TIMING.PROMPT_AUTO_DISMISS_MS
  }
}
