import type { AudioLevels, PillState, PromptContext } from "./states.ts"

/** What people choose in the small window, and what it does when they choose nothing. */
export const recorderActions = [
  "pause",
  "resume",
  "stop",
  "view_transcript",
  "start",
  "dismiss",
  "prompt_timeout",
  /** Opens what else can be said to a question, or closes it again. */
  "menu",
  /** No question any more for the program that has begun to listen. */
  "mute_app",
  /** Nobody has said whether the meeting is over. */
  "timeout",
  "close"
] as const
export type RecorderAction = (typeof recorderActions)[number]

export interface PillLevels {
  readonly mic: AudioLevels
  /** Null while nobody can hear the others. */
  readonly system: AudioLevels | null
}

type Follow<Value> = (listener: (value: Value) => void) => () => void

/** The main process, as the small window's page knows it. */
export interface RecorderAPI {
  /** The id belongs to "start": to the event of the meeting that was chosen, where there are several. */
  readonly sendAction: (action: RecorderAction, calendarEventId?: string) => void
  readonly onStateChange: Follow<PillState>
  /** Whole seconds. */
  readonly onDurationUpdate: Follow<number>
  readonly onAudioLevels: Follow<PillLevels>
  readonly onPromptContext: Follow<PromptContext | null>
  readonly onPromptMenuChange: Follow<boolean>
  /** Whether it is a small nub with cards. */
  readonly onRedesignChange: Follow<boolean>
}
