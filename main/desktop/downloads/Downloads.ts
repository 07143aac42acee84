import { Context, Effect, Layer, PubSub, Stream } from "effect"
import { randomUUID } from "node:crypto"
import { rm } from "node:fs/promises"
import { join } from "node:path"
import type { App, Download } from "#desktop-shell"
import type { DownloadNotice } from "#shared/desktop/downloads/rpc.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { findDownloadFolder } from "./findDownloadFolder.ts"
import { keepFile } from "./keepFile.ts"

const logger = getLogger("downloads")

/** Whoever has waited for so long wants to know that something happens. */
const patienceMs = 1000
/** A page that tries on and on is heard once. */
const refusalRestMs = 30_000

/** Puts what the user saves from pages into the folder for downloads. */
export class Downloads extends Context.Service<
  Downloads,
  {
    readonly save: (download: Download) => void
    /** The page had not been asked for the file. */
    readonly tellRefused: (download: Download) => void
    readonly notices: Stream.Stream<DownloadNotice>
  }
>()("downloads/Downloads") {
  static readonly layer = ({ paths }: Pick<App, "paths">) =>
    Layer.effect(
      Downloads,
      Effect.map(PubSub.unbounded<DownloadNotice>(), (notices) => {
        const tell = (notice: DownloadNotice) => void PubSub.publishUnsafe(notices, notice)
        let lastRefusalAt = Number.NEGATIVE_INFINITY
        return {
          save: (download: Download) => void save(download, paths, tell),
          tellRefused({ suggestedName: name }: Download) {
            if (performance.now() - lastRefusalAt < refusalRestMs) return
            lastRefusalAt = performance.now()
            tell({ id: randomUUID(), name, status: "refused" })
          },
          notices: Stream.fromPubSub(notices)
        }
      })
    )
}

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
