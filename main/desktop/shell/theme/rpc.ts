/*
 * Serves the theme to remote subscribers as a stream fed by the appearance's events.
 */
import { Effect, Queue, Stream } from "effect"
import type { ThemeName } from "#desktop-shell"
import { ShellRpcs } from "#shared/desktop/shell/rpc.ts"
import { DesktopApp } from "../../../base/app/index.ts"
import { Subscription } from "../../../base/rpc/index.ts"

export const shellRpcs = ShellRpcs.toLayer(
  Effect.gen(function* () {
    const { appearance } = yield* DesktopApp
    const themes = Stream.callback<ThemeName>((queue) => {
      const tell = (theme: ThemeName) => void Queue.offerUnsafe(queue, theme)
      // A subscriber learns the present theme at once, without waiting for a change.
      tell(appearance.theme)
      // The listener lasts as long as the stream is followed; off needs the same function that on
      // was given.
      return Effect.acquireRelease(
        Effect.sync(() => void appearance.on("theme", tell)),
        () => Effect.sync(() => void appearance.off("theme", tell))
      )
    })
    return ShellRpcs.of({ "theme.changes": () => Subscription.fromValues(themes) })
  })
)
