import { uptime } from "node:os"
import type { SettingsStore } from "../../../base/settings/index.ts"
import { isOpenAtLoginEnabled } from "../settings/isOpenAtLoginEnabled.ts"
import type { StartSettings } from "./readStartSettings.ts"
import { shouldStartHiddenToTray, wasLaunchedAutomatically } from "./revealRules.ts"

export interface StartMoment {
  readonly startSettings: StartSettings
  readonly settings: SettingsStore
  /** The link that the app was started with: whoever followed it waits for a window. */
  readonly initialProtocolURL: string | null
  readonly canHideToTray: boolean
}

/** Whether this start shows its window, or waits in the tray. */
export function isRevealedAtStart({
  startSettings,
  settings,
  initialProtocolURL,
  canHideToTray
}: StartMoment): boolean {
  return !shouldStartHiddenToTray({
    requiresVisibleWindow: initialProtocolURL !== null,
    launchedAutomatically: wasLaunchedAutomatically({
      wasOpenedAtLogin: false,
      wasLaunchedWithAutostartArg: startSettings.wasLaunchedWithAutostartArg,
      openAtLoginEnabled: isOpenAtLoginEnabled(settings),
      secondsSinceBoot: uptime()
    }),
    startHidden: startSettings.startHidden,
    canHideAtLogin: canHideToTray
  })
}
