import type { App, Events } from "#desktop-shell"

const ONLINE_POLL_MS = 5000

type WakeReason = "wake" | "online"

/**
 * Gives the app's wake signal: it calls back when the machine has slept, and when its network has come
 * back. Calling what it gives ends it.
 */
export const desktopMainWakeSignal =
  ({
    power,
    isOnline
  }: Pick<App, "isOnline"> & { readonly power: Events<{ suspend: []; resume: [] }> }) =>
  (onWake: (reason: WakeReason) => void): (() => void) => {
    const hearResume = (): void => onWake("wake")
    power.on("resume", hearResume)
    let wasOnline = isOnline()
    const timer = setInterval(() => {
      const isOnlineNow = isOnline()
      const isBack = isOnlineNow && !wasOnline
      wasOnline = isOnlineNow
      if (isBack) onWake("online")
    }, ONLINE_POLL_MS)
    timer.unref()
    return () => {
      power.off("resume", hearResume)
      clearInterval(timer)
    }
  }
