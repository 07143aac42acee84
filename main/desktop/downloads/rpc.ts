import { Effect, PubSub, Stream } from "effect"
import { randomUUID } from "node:crypto"
import { rm } from "node:fs/promises"
import { join } from "node:path"
import type { App, Download, Preventable } from "#desktop-shell"
import { DownloadRpcs, type DownloadNotice } from "#shared/desktop/downloads/rpc.ts"
import { Subscription } from "../../base/rpc/index.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { DESKTOP_APP_ORIGIN } from "../shell/index.ts"
import { findDownloadFolder } from "./findDownloadFolder.ts"
import { keepFile } from "./keepFile.ts"

const logger = getLogger("downloads")

/** Whoever has waited for so long wants to know that something happens. */
const patienceMs = 1000

/** Puts what the user saves from the app's own pages into the folder for downloads. */
export const downloadRpcs = ({ session, paths }: Pick<App, "session" | "paths">) =>
  DownloadRpcs.toLayer(
    Effect.gen(function* () {
      const notices = yield* PubSub.unbounded<DownloadNotice>()
      const tell = (notice: DownloadNotice) => void PubSub.publishUnsafe(notices, notice)
      const follow = (download: Download, event: Preventable): void => {
        // An embedded page saves nothing on this machine.
        if (isOfApp(download.url)) void save(download, paths, tell)
        else event.preventDefault()
      }
      yield* Effect.acquireRelease(
        Effect.sync(() => session.on("will-download", follow)),
        () => Effect.sync(() => session.off("will-download", follow))
      )
      return DownloadRpcs.of({
        "downloads.notices": () => Subscription.events(Stream.fromPubSub(notices))
      })
    })
  )

/** Pages make files of their own at addresses such as "blob:https://app.oska.localhost/1f0c…". */
export const isOfApp = (url: string): boolean => URL.parse(url)?.origin === DESKTOP_APP_ORIGIN

async function save(
  download: Download,
  { userData, home }: Pick<App["paths"], "userData" | "home">,
  tell: (notice: DownloadNotice) => void
): Promise<void> {
  const { suggestedName } = download
  const id = randomUUID()
  const whole = join(userData, `download-${id}`)
  const timer = setTimeout(() => tell({ id, name: suggestedName, status: "saving" }), patienceMs)
  try {
    await download.saveTo(whole)
    const name = await keepFile(whole, findDownloadFolder(home), suggestedName)
    tell({ id, name, status: "saved" })
  } catch (error) {
    logger.warn("A download was not saved", { error })
    await rm(whole, { force: true })
    tell({ id, name: suggestedName, status: "failed" })
  } finally {
    clearTimeout(timer)
  }
}
