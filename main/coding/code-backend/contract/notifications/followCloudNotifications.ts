import { setTimeout as pause } from "node:timers/promises"
import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import type { Notification } from "#shared/service/code/notifications.ts"
import { cloudProjectIds } from "../cloudProjectIds.ts"
import type { LocalCodeProvider } from "../CodeRequestContext.ts"
import { renamed } from "../renamed.ts"
import { sourceChanged } from "./sourceChanged.ts"
import { isInterruption } from "./step.ts"
import { streamCodeNotifications } from "./streamCodeNotifications.ts"

const RETRY_MS = 5000

/**
 * What the cloud tells of its sessions, and when it goes away or comes back. Only the signal ends it.
 * `isReachable` is what the reader takes for granted; with null it hears of the first connection, too.
 */
export async function* followCloudNotifications(
  localCodeProvider: Pick<LocalCodeProvider, "getRunningBackend">,
  signal: AbortSignal,
  isReachable: boolean | null = true
): AsyncGenerator<Notification, void> {
  let failures = 0
  /** False when the reader has heard of it. */
  const noteReachable = (isNow: boolean): boolean => {
    if (isNow === isReachable) return false
    isReachable = isNow
    if (isNow) failures = 0
    return true
  }
  while (!signal.aborted) {
    try {
      for await (const notification of streamCodeNotifications(signal)) {
        const isNews =
          notification.type !== "source_changed" || noteReachable(notification.data.isReachable)
        if (!isNews) continue
        const { fromCloud } = await cloudProjectIds(localCodeProvider.getRunningBackend())
        yield renamed(notification, fromCloud)
      }
    } catch (error) {
      if (isInterruption(error)) {
        // Whoever read anew before the next connection would miss what happens until then.
        isReachable = null
        continue
      }
      if (isReachable !== false) yield sourceChanged("cloud", false)
      isReachable = false
      // Who may not code in the cloud is told so each time.
      const delay = Math.max(RETRY_MS, computeBackoffDelay(++failures))
      await pause(delay, undefined, { signal, ref: false }).catch(() => {})
    }
  }
}
