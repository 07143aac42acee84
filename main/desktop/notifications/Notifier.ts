import { Context, Effect, Layer } from "effect"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import { DesktopApp } from "../../base/app/index.ts"
import { trackUnsafe } from "../../base/telemetry/index.ts"
import { NotificationsHost } from "./NotificationsHost.ts"

/** What a notification is about: somebody waits for the user, or has an answer for them. */
export type BubbleKind = "codeBlocking" | "codeResponse" | "botBlocking" | "botResponse"

export interface ShowRequest {
  readonly title: string
  readonly body: string
  readonly kind: BubbleKind | "chatBlocking" | "chatResponse"
  readonly count: number
  readonly clickAction: Effect.Effect<void>
  /** Takes the notification from the screen again. */
  readonly signal?: AbortSignal
  /** False without it: whoever has the window before them sees it there. */
  readonly isShownWhenFocused?: boolean
}

/** Tells the user what happens while they look elsewhere. */
export class Notifier extends Context.Service<
  Notifier,
  {
    /** False when nothing was shown. */
    readonly show: (request: ShowRequest) => Effect.Effect<boolean>
  }
>()("notifications/Notifier") {
  static readonly layer = ({ icon }: { readonly icon: string }) =>
    Layer.effect(
      Notifier,
      Effect.gen(function* () {
        const { notifications } = yield* DesktopApp
        const host = yield* NotificationsHost
        const services = yield* Effect.context()
        const show = Effect.fn("Notifier.show")(function* (request: ShowRequest) {
          const { title, body, kind, count, clickAction, signal, isShownWhenFocused } = request
          if (!isShownWhenFocused && host.isMainWindowFocused()) return false
          const onClick = (): void => {
            Effect.runForkWith(services)(clickAction)
            trackUnsafe(TrackingEventName.NOTIFICATION_CLICKED, { count, kind })
          }
          const notice = { title, body, icon, onClick, ...(signal && { signal }) }
          const isShown = yield* Effect.promise(() => notifications.show(notice))
          if (isShown) trackUnsafe(TrackingEventName.NOTIFICATION_SHOWN, { count, kind })
          return isShown
        })
        return { show }
      })
    )
}
