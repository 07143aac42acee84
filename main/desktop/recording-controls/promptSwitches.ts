import type { SettingsStore } from "../../base/settings/index.ts"

/** When the app offers to record by itself. */
export interface PromptSwitches {
  /** As a program begins to listen. */
  readonly autoDetect: boolean
  /** As a meeting of the calendar begins. */
  readonly preMeetingPrompt: boolean
}

const KEYS = {
  autoDetect: "meetingAutoDetect",
  preMeetingPrompt: "meetingPreMeetingPrompt"
} as const satisfies Record<keyof PromptSwitches, string>

/** Both are on until somebody turns them off. */
export const readPromptSwitches = (
  settings: Pick<SettingsStore, "getSetting">
): PromptSwitches => ({
  autoDetect: settings.getSetting(KEYS.autoDetect) !== false,
  preMeetingPrompt: settings.getSetting(KEYS.preMeetingPrompt) !== false
})

export function storePromptSwitch(
  settings: Pick<SettingsStore, "setSetting">,
  name: keyof PromptSwitches,
  isOn: boolean
): void {
  settings.setSetting(KEYS[name], isOn)
}
