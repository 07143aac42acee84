import type {
  SpreadsheetFeatureCensus,
  SpreadsheetFeatureCountRequest,
  UniverExportAnswer,
  UniverExportRequest
} from "#engines/spreadsheet/index.ts"
// oxlint-disable-next-line import/default -- the build gives the address of the file
import exportWorkerUrl from "../../../../workers/spreadsheet-export/start.ts?worker&url"
import { decodeWorkbookBase64 } from "../../../documents/canvas-records/index.ts"
import { SpreadsheetExportRefusalError, SpreadsheetExportWorkerError } from "./saveErrors.ts"

export interface ExportedWorkbook {
  readonly bytes: Uint8Array<ArrayBuffer>
  /** Says why it took another worker than the first. */
  readonly workerFallback?: "restarted"
}

/** A busy machine takes its time. */
const START_TIMEOUT_MS = 60_000

/** One for all saves: to start it takes longer than most of them. */
let sharedWorker: Worker | null = null
/** Those that have said so. */
const started = new WeakSet<Worker>()

function startWorker(): Worker {
  const name = `spreadsheet export ${crypto.randomUUID()}`
  let worker: Worker
  try {
    worker = new Worker(exportWorkerUrl, { type: "module", name })
  } catch (cause) {
    throw new SpreadsheetExportWorkerError(
      "unavailable",
      "The spreadsheet export worker could not be started.",
      { cause }
    )
  }
  const end = (): void => void worker.dispatchEvent(new Event("error"))
  const timer = setTimeout(end, START_TIMEOUT_MS)
  const noteStart = (): void => {
    clearTimeout(timer)
    started.add(worker)
    // It holds the lock of its name as long as it lives. Of one that was killed, nothing else is heard.
    void navigator.locks.request(name, end)
  }
  worker.addEventListener("message", noteStart, { once: true })
  // Also while nobody waits for an answer.
  worker.addEventListener("error", () => forget(worker))
  return worker
}

function forget(worker: Worker): void {
  worker.terminate()
  if (sharedWorker === worker) sharedWorker = null
}

/** Fetches the worker's script, so that the first save doesn't wait for it. */
export async function prefetchExportWorker(signal: AbortSignal): Promise<void> {
  if (!import.meta.env.PROD || !location.protocol.startsWith("http")) return
  await fetch(exportWorkerUrl, { signal }).catch(() => null)
}

/** Writes edits into a workbook. A worker that has died meanwhile is replaced once. */
export async function exportUniverEditsInWorker(
  request: UniverExportRequest
): Promise<ExportedWorkbook> {
  const hadWorker = sharedWorker !== null
  try {
    return { bytes: await exportEdits(request) }
  } catch (error) {
    if (!hadWorker || !(error instanceof SpreadsheetExportWorkerError)) throw error
    return { bytes: await exportEdits(request), workerFallback: "restarted" }
  }
}

async function exportEdits(request: UniverExportRequest): Promise<Uint8Array<ArrayBuffer>> {
  sharedWorker ??= startWorker()
  const answer = await ask<UniverExportAnswer>(sharedWorker, request)
  if (answer.status === "completed") return new Uint8Array(answer.data)
  if (answer.status === "failed") {
    throw new SpreadsheetExportRefusalError(answer.code, answer.errorMessage)
  }
  const failure = new Error("The spreadsheet export failed.")
  failure.name = answer.errorName
  throw failure
}

/** What a saved workbook holds. Null when nobody can say. */
export async function countFeaturesInWorker(
  workbookBase64: string
): Promise<SpreadsheetFeatureCensus | null> {
  if (!sharedWorker) return null
  const countedWorkbook = decodeWorkbookBase64(workbookBase64)
  const request: SpreadsheetFeatureCountRequest = { countedWorkbook }
  return ask<SpreadsheetFeatureCensus | null>(sharedWorker, request, [countedWorkbook.buffer])
}

/** Throws a `SpreadsheetExportWorkerError` when the worker ends before it answers. */
async function ask<Answer>(
  worker: Worker,
  request: UniverExportRequest | SpreadsheetFeatureCountRequest,
  transfer: readonly Transferable[] = []
): Promise<Answer> {
  const { promise, resolve, reject } = Promise.withResolvers<Answer>()
  const { port1: port, port2 } = new MessageChannel()
  const listening = new AbortController()
  const fail = (code: SpreadsheetExportWorkerError["code"], message: string): void => {
    forget(worker)
    reject(new SpreadsheetExportWorkerError(code, message))
  }
  port.addEventListener("message", ({ data }: MessageEvent<Answer>) => resolve(data))
  port.addEventListener("messageerror", () =>
    fail("unreadable", "The spreadsheet export worker's answer could not be read.")
  )
  port.start()
  worker.addEventListener(
    "error",
    () =>
      fail(
        started.has(worker) ? "crashed" : "unavailable",
        "The spreadsheet export worker did not answer."
      ),
    { signal: listening.signal }
  )
  try {
    worker.postMessage(request, [port2, ...transfer])
    return await promise
  } finally {
    listening.abort()
    port.close()
  }
}
