/** A start soon after the machine's is taken for one at login, when that is switched on. */
const BOOT_RECENCY_WINDOW_SECONDS = 120

export function wasLaunchedAutomatically({
  wasOpenedAtLogin,
  wasLaunchedWithAutostartArg,
  openAtLoginEnabled,
  secondsSinceBoot,
  bootRecencyWindowSeconds = BOOT_RECENCY_WINDOW_SECONDS
}: {
  readonly wasOpenedAtLogin: boolean
  readonly wasLaunchedWithAutostartArg: boolean
  readonly openAtLoginEnabled: boolean
  readonly secondsSinceBoot: number
  readonly bootRecencyWindowSeconds?: number
}): boolean {
  return (
    wasOpenedAtLogin ||
    wasLaunchedWithAutostartArg ||
    (openAtLoginEnabled && secondsSinceBoot <= bootRecencyWindowSeconds)
  )
}

export function shouldStartHiddenToTray({
  requiresVisibleWindow,
  launchedAutomatically,
  startHidden,
  canHideAtLogin,
  hasPendingRevealRequest = false
}: {
  /** Somebody waits for the window, such as whoever followed a link. */
  readonly requiresVisibleWindow: boolean
  readonly launchedAutomatically: boolean
  readonly startHidden: boolean
  readonly canHideAtLogin: boolean
  readonly hasPendingRevealRequest?: boolean
}): boolean {
  if (requiresVisibleWindow || hasPendingRevealRequest) return false
  return startHidden || (launchedAutomatically && canHideAtLogin)
}
