import { globalCommands } from "#shared/desktop/keybindings/index.ts"

/** The features behind global commands. */
export interface ShortcutFeatures {
  /** Dictation is switched on for the account, and this machine can do it. */
  readonly isDictationAvailable: () => boolean
  /** The same for recordings of meetings. */
  readonly isRecordingAvailable: () => boolean
}

/** Whether a command may have its keys at all. */
export function makeShortcutGate(features: ShortcutFeatures) {
  const gates = new Map([
    [globalCommands.whisper.id, features.isDictationAvailable],
    [globalCommands.recording.id, features.isRecordingAvailable]
  ])
  return function isShortcutEnabled(commandId: string): boolean {
    return gates.get(commandId)?.() ?? true
  }
}
