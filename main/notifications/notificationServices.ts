import { Layer } from "effect"
import { join } from "node:path"
import { build } from "../shell/index.ts"
import { announceReplies } from "./announceReplies.ts"
import { Notifier } from "./Notifier.ts"
import { NotificationsHost } from "./NotificationsHost.ts"
import { UnreadChats } from "./UnreadChats.ts"

export const notificationServices = announceReplies.pipe(
  Layer.provideMerge(
    Layer.merge(
      UnreadChats.layer,
      Notifier.layer({ icon: join(build.pagesFolder, "favicons/oska.png") })
    )
  ),
  Layer.provideMerge(NotificationsHost.layer)
)
