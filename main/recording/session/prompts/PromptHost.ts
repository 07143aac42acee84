import type { PromptContext } from "#shared/desktop/recording/states.ts"
import type { RecordingSource, StartOptions } from "../RecordingHost.ts"
import type { PromptState } from "./PromptState.ts"

/** What both kinds of questions need of the recording and its window. */
export interface PromptHost {
  readonly promptState: PromptState
  /** Nothing is recorded, no question is on the screen, and none was sent away just now. */
  readonly canPrompt: () => boolean
  /** False while there is no room for it. */
  readonly showPrompt: (context: PromptContext) => boolean
  readonly concealRecordingWindow: () => void
  readonly startDismissalCooldown: () => void
  readonly startRecording: (source: RecordingSource, options: StartOptions) => Promise<unknown>
  readonly track: (name: string, properties: Readonly<Record<string, unknown>>) => void
}
