import { tracked } from "@trpc/server"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"
import type { NotificationHub } from "../../agent-runtime/index.ts"
import type { CodeImplementation } from "../contract/implementCodeContract.ts"
import { followCloudNotifications } from "../contract/notifications/followCloudNotifications.ts"
import { sourceChanged } from "../contract/notifications/sourceChanged.ts"
import { mergeAsyncIterables } from "../merging/mergedStreams.ts"

/** What changes on this machine, whichever backend runs. It has no end of its own. */
export type LocalNotifications = Pick<NotificationHub, "publish" | "subscribe">

/** What has changed anywhere. While one of the two is away, the other one goes on. */
export const createNotificationRoutes = (
  localNotifications: LocalNotifications
): CodeImplementation<CodeContract["notifications"]> => ({
  async *events({ ctx, input }) {
    if (input.lastEventId != null) {
      // Nobody keeps what was told meanwhile: the page reads anew.
      for (const source of ["cloud", "local"] as const) yield toEvent(sourceChanged(source, true))
    }
    const cloud = followCloudNotifications(ctx.localCodeProvider, ctx.signal)
    const local = localNotifications.subscribe(ctx.signal)
    for await (const notification of mergeAsyncIterables(cloud, local)) {
      yield toEvent(notification)
    }
  }
})

const toEvent = (notification: Notification) => tracked(notification.id, notification)
