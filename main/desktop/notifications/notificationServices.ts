import { Layer } from "effect"
import { build } from "../../base/app/index.ts"
import { announceReplies } from "./announceReplies.ts"
import { NotificationsHost } from "./NotificationsHost.ts"
import { Notifier } from "./Notifier.ts"
import { showBadge } from "./showBadge.ts"
import { UnreadChats } from "./UnreadChats.ts"

export const notificationServices = Layer.merge(announceReplies, showBadge).pipe(
  Layer.provideMerge(Layer.merge(UnreadChats.layer, Notifier.layer({ icon: build.appIcon }))),
  Layer.provideMerge(NotificationsHost.layer)
)
