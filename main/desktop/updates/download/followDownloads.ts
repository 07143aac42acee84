/*
 * Passes the updater's events on to the listeners and sends a telemetry event for each finished
 * download. Log lines and progress gather in one shared signals value, which is classified on
 * completion. Completion and failure both reset it, so that nothing learned from one download
 * colours the next. The handlers are attached when the returned effect is acquired and taken off
 * when its scope closes.
 */
import { Effect } from "effect"
import type { DownloadProgress, Updater } from "#desktop-shell"
import { captureEvent } from "../../../base/telemetry/index.ts"
import { classifyDownload, observeLogLine, type DownloadSignals } from "./classifyDownload.ts"

export interface DownloadListeners {
  readonly onProgress: (percent: number) => void
  readonly onDownloaded: (version: string) => void
  readonly onError: (error: Error) => void
}

const noSignals: DownloadSignals = { missingPreviousUpdate: false }

/** Hears of downloads for as long as the scope is open, and reports how much each had to fetch. */
export const followDownloads = (
  updater: Updater,
  { onProgress, onDownloaded, onError }: DownloadListeners
) => {
  let signals = noSignals
  const onLog = (line: string): void => {
    signals = observeLogLine(signals, line)
  }
  const progressed = ({ percent, total }: DownloadProgress): void => {
    // The newest total replaces the one before; it becomes the reported size when there is no plan
    // or a fallback followed it.
    signals = { ...signals, lastProgressTotal: total }
    onProgress(percent)
  }
  const downloaded = (version: string): void => {
    const extra = { version, ...classifyDownload(signals) }
    captureEvent("Auto-updater downloaded an update", { level: "info", extra })
    signals = noSignals
    onDownloaded(version)
  }
  const failed = (error: Error): void => {
    signals = noSignals
    onError(error)
  }
  return Effect.acquireRelease(
    Effect.sync(() =>
      updater
        .on("log", onLog)
        .on("download-progress", progressed)
        .on("update-downloaded", downloaded)
        .on("error", failed)
    ),
    () =>
      Effect.sync(() =>
        updater
          .off("log", onLog)
          .off("download-progress", progressed)
          .off("update-downloaded", downloaded)
          .off("error", failed)
      )
  )
}
