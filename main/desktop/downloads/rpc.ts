import { Effect } from "effect"
import type { App, Download, Preventable } from "#desktop-shell"
import { DownloadRpcs } from "#shared/desktop/downloads/rpc.ts"
import { DESKTOP_APP_ORIGIN } from "../../base/app/index.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { Downloads } from "./Downloads.ts"

/** Saves what the app's own pages give to their user, and tells of all downloads. */
export const downloadRpcs = ({ session }: Pick<App, "session">) =>
  DownloadRpcs.toLayer(
    Effect.gen(function* () {
      const { save, notices } = yield* Downloads
      const follow = (download: Download, event: Preventable): void => {
        // An embedded page saves nothing on this machine.
        if (isOfApp(download.url)) void save(download)
        else event.preventDefault()
      }
      yield* Effect.acquireRelease(
        Effect.sync(() => session.on("will-download", follow)),
        () => Effect.sync(() => session.off("will-download", follow))
      )
      return DownloadRpcs.of({ "downloads.notices": () => Subscription.events(notices) })
    })
  )

/** Pages make files of their own at addresses such as "blob:https://app.oska.localhost/1f0c…". */
export const isOfApp = (url: string): boolean => URL.parse(url)?.origin === DESKTOP_APP_ORIGIN
