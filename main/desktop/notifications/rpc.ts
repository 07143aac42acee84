import { Effect, Stream } from "effect"
import { NotificationsRpcs } from "#shared/desktop/notifications/rpc.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { trackUnsafe } from "../../base/telemetry/index.ts"
import { NotificationsHost } from "./NotificationsHost.ts"
import { UnreadChats } from "./UnreadChats.ts"
import { hasUnseenCodeSessions } from "./unseenCodeSessions.ts"

export const notificationsRpcs = NotificationsRpcs.toLayer(
  Effect.gen(function* () {
    const unreadChats = yield* UnreadChats
    const host = yield* NotificationsHost
    const settings = Stream.zipLatestWith(
      host.modeChanges,
      host.dockBadgeMode,
      (mode, dockBadgeMode) => ({ mode, dockBadgeMode })
    )
    return NotificationsRpcs.of({
      "notifications.hasUnseenCodeSessions": () => Subscription.fromValues(hasUnseenCodeSessions),
      "notifications.setUnreadChats": unreadChats.set,
      "notifications.setPendingAsksBadge": ({ state }) => unreadChats.setPendingAsksBadge(state),
      "notifications.markAllReadRequests": () =>
        Subscription.events(unreadChats.markAllReadRequests),
      "notifications.settings": () => Subscription.fromValues(settings),
      "notifications.setMode": ({ mode }) =>
        Effect.map(host.setMode(mode), () =>
          trackUnsafe(TrackingEventName.NOTIFICATION_TOGGLED, { mode })
        ),
      "notifications.setDockBadgeMode": ({ mode }) => host.setDockBadgeMode(mode)
    })
  })
)
