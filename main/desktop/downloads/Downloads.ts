import { Context, Effect, Layer, PubSub, Stream } from "effect"
import { randomUUID } from "node:crypto"
import { readdir, rm } from "node:fs/promises"
import { join } from "node:path"
import type { App, Download } from "#desktop-shell"
import type { DownloadNotice } from "#shared/desktop/downloads/rpc.ts"
import { getLogger } from "../../base/telemetry/index.ts"
import { findDownloadFolder } from "./findDownloadFolder.ts"
import { keepFile } from "./keepFile.ts"

const logger = getLogger("downloads")

/** What the names of files begin with that are not whole yet. */
const UNDER_WAY = "download-"
/** Whoever has waited for so long wants to know that something happens. */
const patienceMs = 1000
/** A page that tries on and on is heard once. */
const refusalRestMs = 30_000

/** What is written whole before it gets its name. */
export type SavedFile = Pick<Download, "suggestedName"> & {
  readonly saveTo: (path: string) => Promise<unknown>
}

/** Puts what the user saves from pages into the folder for downloads. */
export class Downloads extends Context.Service<
  Downloads,
  {
    /** Gives the file's path, or null when it was not saved. */
    readonly save: (file: SavedFile) => Promise<string | null>
    /** The page had not been asked for the file. */
    readonly tellRefused: (download: Download) => void
    readonly notices: Stream.Stream<DownloadNotice>
  }
>()("downloads/Downloads") {
  static readonly layer = ({ paths }: Pick<App, "paths">) =>
    Layer.effect(
      Downloads,
      Effect.map(PubSub.unbounded<DownloadNotice>(), (notices) => {
        void removeLeftovers(paths.userData)
        const tell = (notice: DownloadNotice) => void PubSub.publishUnsafe(notices, notice)
        let lastRefusalAt = Number.NEGATIVE_INFINITY
        return {
          save: (file: SavedFile) => save(file, paths, tell),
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

/** The app was killed while it saved them. */
async function removeLeftovers(folder: string): Promise<void> {
  try {
    for (const name of await readdir(folder)) {
      if (name.startsWith(UNDER_WAY)) await rm(join(folder, name), { recursive: true, force: true })
    }
  } catch (error) {
    logger.warn("What is left of downloads is still there", { error })
  }
}

async function save(
  file: SavedFile,
  { userData, home }: Pick<App["paths"], "userData" | "home">,
  tell: (notice: DownloadNotice) => void
): Promise<string | null> {
  const { suggestedName } = file
  const id = randomUUID()
  const whole = join(userData, `${UNDER_WAY}${id}`)
  const timer = setTimeout(() => tell({ id, name: suggestedName, status: "saving" }), patienceMs)
  try {
    await file.saveTo(whole)
    const folder = findDownloadFolder(home)
    const name = await keepFile(whole, folder, suggestedName)
    tell({ id, name, status: "saved" })
    return join(folder, name)
  } catch (error) {
    logger.warn("A download was not saved", { error })
    await rm(whole, { force: true })
    tell({ id, name: suggestedName, status: "failed" })
    return null
  } finally {
    clearTimeout(timer)
  }
}
