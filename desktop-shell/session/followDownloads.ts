import { rmSync } from "node:fs"
import { copyFile, rename, rm } from "node:fs/promises"
import { join } from "node:path"
import type { BrowserProcess } from "../browser/BrowserProcess.ts"
import type { Download } from "../interface/Session.ts"

/** Brings the browser's downloads to the app: each waits in `folder` until it knows its place. */
export function followDownloads(
  { protocol, exited }: Pick<BrowserProcess, "protocol" | "exited">,
  folder: string,
  {
    findPage,
    isWanted
  }: {
    /** The id of the page that has a frame. */
    readonly findPage: (frameId: string) => number | null
    readonly isWanted: (download: Download) => boolean
  }
): void {
  const downloads = new Map<string, BrowserDownload>()
  // What a crash left there; the browser makes the folder anew when it needs it.
  rmSync(folder, { recursive: true, force: true })
  void protocol
    .send("Browser.setDownloadBehavior", {
      behavior: "allowAndName",
      downloadPath: folder,
      eventsEnabled: true
    })
    .catch(() => {})
  protocol.on(
    "Browser.downloadWillBegin",
    ({ guid, url, suggestedFilename: suggestedName, frameId }, sessionId) => {
      if (sessionId !== undefined) return
      const cancel = () => void protocol.send("Browser.cancelDownload", { guid }).catch(() => {})
      const about = { url, suggestedName, pageId: findPage(frameId), cancel }
      const download = new BrowserDownload(about, join(folder, guid))
      downloads.set(guid, download)
      if (!isWanted(download)) cancel()
    }
  )
  protocol.on(
    "Browser.downloadProgress",
    ({ guid, receivedBytes, totalBytes, state }, sessionId) => {
      if (sessionId !== undefined) return
      const download = downloads.get(guid)
      if (state === "inProgress") download?.onProgress(receivedBytes, totalBytes)
      else {
        downloads.delete(guid)
        download?.end(state === "completed")
      }
    }
  )
  void exited.then(() => downloads.forEach((download) => download.end(false)))
}

class BrowserDownload implements Download {
  readonly url: string
  readonly suggestedName: string
  readonly pageId: number | null
  readonly cancel: () => void
  onProgress: (received: number, total: number) => void = () => {}
  #file: string
  #finished = Promise.withResolvers<void>()

  constructor({ url, suggestedName, pageId, cancel }: Omit<Download, "saveTo">, file: string) {
    this.url = url
    this.suggestedName = suggestedName
    this.pageId = pageId
    this.cancel = cancel
    this.#file = file
    this.#finished.promise.catch(() => {})
  }

  end(isComplete: boolean): void {
    if (isComplete) this.#finished.resolve()
    else this.#finished.reject(new Error(`The download of ${this.suggestedName} was cut off`))
  }

  async saveTo(path: string, onProgress = this.onProgress): Promise<string> {
    this.onProgress = onProgress
    await this.#finished.promise
    await rename(this.#file, path).catch(async (error: NodeJS.ErrnoException) => {
      if (error.code !== "EXDEV") throw error
      await copyFile(this.#file, path)
      await rm(this.#file)
    })
    return path
  }
}
