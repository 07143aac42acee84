/*
 * Merges the changes of the cloud and of this machine into one event stream for a page. The
 * cloud's side goes through followCloud, which retries after failures and reports only changes of
 * reachability, so a broken connection does not end the merged stream. Each notification leaves
 * with its id, which a reconnecting page sends back as lastEventId.
 */
import { tracked } from "@trpc/server"
import { setTimeout as pause } from "node:timers/promises"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import { cloudProjectIds } from "../contract/cloudProjectIds.ts"
import type { CodeRequestContext } from "../contract/CodeRequestContext.ts"
import type { CodeImplementation } from "../contract/implementCodeContract.ts"
import { sourceChanged } from "../contract/notifications/sourceChanged.ts"
import { isInterruption } from "../contract/notifications/step.ts"
import { streamCodeNotifications } from "../contract/notifications/streamCodeNotifications.ts"
import { renamed } from "../contract/renamed.ts"
import { mergeAsyncIterables } from "../merging/mergedStreams.ts"

const RETRY_MS = 5000

/** What changes on this machine, whichever backend runs. It has no end of its own. */
export interface LocalNotifications {
  subscribe(signal: AbortSignal): AsyncIterable<Notification>
}

/** What has changed anywhere. While one of the two is away, the other one goes on. */
export const createNotificationRoutes = (
  localNotifications: LocalNotifications
): CodeImplementation<CodeContract["notifications"]> => ({
  async *events({ ctx, input }) {
    if (input.lastEventId != null) {
      // Nobody keeps what was told meanwhile: the page reads anew.
      for (const source of ["cloud", "local"] as const) yield toEvent(sourceChanged(source, true))
    }
    const local = localNotifications.subscribe(ctx.signal)
    for await (const notification of mergeAsyncIterables(followCloud(ctx), local)) {
      yield toEvent(notification)
    }
  }
})

/**
 * Follows the cloud until the signal aborts. The flag holds what the page was told last and starts
 * as true, so a first message that the cloud is reachable is dropped as no news.
 */
async function* followCloud(ctx: CodeRequestContext): AsyncGenerator<Notification, void> {
  const { localCodeProvider, signal } = ctx
  let isReachable = true
  while (!signal.aborted) {
    try {
      for await (const notification of streamCodeNotifications(signal)) {
        if (notification.type === "source_changed") {
          if (notification.data.isReachable === isReachable) continue
          isReachable = notification.data.isReachable
        }
        // Asked anew for each notification, because another backend may be running by then.
        const { fromCloud } = await cloudProjectIds(localCodeProvider.getRunningBackend())
        yield renamed(notification, fromCloud)
      }
    } catch (error) {
      if (isInterruption(error)) {
        // An interruption is told even if the flag was already true, since the page has to read
        // anew. The loop then connects again without a pause.
        isReachable = true
        yield sourceChanged("cloud", true)
        continue
      }
      // Three failures in a row tell the page once that the cloud is away, not three times.
      if (isReachable) yield sourceChanged("cloud", false)
      isReachable = false
      // An abort rejects the pause. The rejection is swallowed, and the loop's condition then ends
      // the generator. The timer does not keep the process alive.
      await pause(RETRY_MS, undefined, { signal, ref: false }).catch(() => {})
    }
  }
}

const toEvent = (notification: Notification) => tracked(notification.id, notification)
