import type { TrayHost } from "#desktop-shell"

export type Closing = "quit" | "minimize" | "hide"

export interface ClosingSituation {
  readonly platform: NodeJS.Platform
  readonly isTrayIconEnabled: boolean
  readonly trayHost: TrayHost
  readonly isRecording: boolean
}

/**
 * What the close button does while the app is not quitting. The window may hide only where something
 * can bring it back: the dock on macOS, elsewhere the tray icon.
 */
export function chooseClosing({
  platform,
  isTrayIconEnabled,
  trayHost,
  isRecording
}: ClosingSituation): Closing {
  if (platform === "darwin") return "hide"
  if (!isTrayIconEnabled || trayHost === "unknown") return "minimize"
  if (trayHost !== "none") return "hide"
  // Whoever tidies the screen in a meeting doesn't end its recording.
  return isRecording ? "minimize" : "quit"
}
