import { Context, Effect, Layer, PubSub, Stream } from "effect"
import { readFileSync } from "node:fs"
import { join } from "node:path"
import type { MenuEntry, TrayIcon } from "#desktop-shell"
import { DesktopApp } from "../../../base/app/index.ts"

/** What the user sees of the app in their tray. */
export interface TrayView {
  readonly tooltip: string
  readonly menu: readonly MenuEntry[]
}

/** The app's one icon in the tray. */
export class Tray extends Context.Service<
  Tray,
  {
    readonly show: (view: TrayView) => Effect.Effect<void>
    readonly hide: Effect.Effect<void>
    /** One event for each click on the icon itself. */
    readonly clicks: Stream.Stream<void>
    /** One event each time when the desktop's tray ends. */
    readonly losses: Stream.Stream<void>
  }
>()("shell/Tray") {
  static readonly layer = ({ pictures }: { readonly pictures: string }) =>
    Layer.effect(
      Tray,
      Effect.gen(function* () {
        const app = yield* DesktopApp
        const clicks = yield* PubSub.unbounded<void>()
        const losses = yield* PubSub.unbounded<void>()
        let shown: TrayIcon | null = null

        const create = (): TrayIcon | null => {
          const icon = app.createTrayIcon(
            readFileSync(join(pictures, trayIconFile(app.isPackaged)))
          )
          icon?.on("click", () => void PubSub.publishUnsafe(clicks, undefined))
          icon?.on("lost", () => void PubSub.publishUnsafe(losses, undefined))
          return icon
        }
        const hide = Effect.sync(() => {
          shown?.destroy()
          shown = null
        })
        yield* Effect.addFinalizer(() => hide)
        return Tray.of({
          show: ({ tooltip, menu }) =>
            Effect.sync(() => {
              shown ??= create()
              shown?.setTooltip(tooltip)
              shown?.setMenu(menu)
            }),
          hide,
          clicks: Stream.fromPubSub(clicks),
          losses: Stream.fromPubSub(losses)
        })
      })
    )
}

/** Developers tell their own build from the one they work with. */
const trayIconFile = (isProduction: boolean): string =>
  isProduction ? "trayIconLinux.png" : "trayIconDev.png"
