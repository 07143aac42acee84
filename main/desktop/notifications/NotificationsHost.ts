import { Context, Effect, Layer, Stream, SubscriptionRef } from "effect"
import {
  dockBadgeModes,
  notificationModes,
  type DockBadgeMode,
  type NotificationMode
} from "#shared/desktop/notifications/settings.ts"
import { Settings } from "../../base/settings/index.ts"
import { MainWindow } from "../shell/index.ts"

/** What the user wants to hear of, and whether they are looking anyway. */
export class NotificationsHost extends Context.Service<
  NotificationsHost,
  {
    readonly isMainWindowFocused: () => boolean
    /** The current mode, then each change. */
    readonly modeChanges: Stream.Stream<NotificationMode>
    readonly dockBadgeMode: Stream.Stream<DockBadgeMode>
    readonly setMode: (mode: NotificationMode) => Effect.Effect<void>
    readonly setDockBadgeMode: (mode: DockBadgeMode) => Effect.Effect<void>
  }
>()("notifications/NotificationsHost") {
  static readonly layer = Layer.effect(
    NotificationsHost,
    Effect.gen(function* () {
      const settings = yield* Settings
      const { mainWindowState } = yield* MainWindow
      /** Whoever has chosen nothing gets the last one. */
      const follow = Effect.fnUntraced(function* <Mode extends string>(
        key: string,
        modes: readonly Mode[],
        initial: Mode
      ) {
        const stored = settings.getSetting(key)
        const current = yield* SubscriptionRef.make(
          modes.find((mode) => mode === stored) ?? initial
        )
        return {
          changes: Stream.changes(SubscriptionRef.changes(current)),
          set: (mode: Mode) =>
            Effect.andThen(
              Effect.sync(() => settings.setSetting(key, mode)),
              SubscriptionRef.set(current, mode)
            )
        }
      })
      const mode = yield* follow("notificationMode", notificationModes, "all")
      const badge = yield* follow("dockBadgeMode", dockBadgeModes, "unread")
      return {
        isMainWindowFocused: () => mainWindowState.isFocused() && !mainWindowState.isOutOfSight(),
        modeChanges: mode.changes,
        dockBadgeMode: badge.changes,
        setMode: mode.set,
        setDockBadgeMode: badge.set
      }
    })
  )
}
