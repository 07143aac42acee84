import type {
  SpreadsheetFeatureCensus,
  SpreadsheetFeatureCountRequest,
  UniverExportAnswer,
  UniverExportRequest
} from "#engines/spreadsheet/index.ts"
import { withTimeout } from "#shared/helpers/values/withTimeout.ts"
import { decodeWorkbookBase64 } from "../../../documents/canvas-records/index.ts"
import { SpreadsheetExportRefusalError, SpreadsheetExportWorkerError } from "./saveErrors.ts"

export interface ExportedWorkbook {
  readonly bytes: Uint8Array<ArrayBuffer>
  /** Says why it took another worker than the first. */
  readonly workerFallback?: "restarted"
}

/** One for all saves: to start it takes longer than most of them. */
let sharedWorker: Worker | null = null

const startWorker = (): Worker =>
  // In one expression, or the build takes the worker for a picture.
  new Worker(new URL("../../../../workers/spreadsheet-export/start.ts", import.meta.url), {
    type: "module"
  })

/** Writes edits into a workbook. A worker that has died meanwhile is replaced once. */
export async function exportUniverEditsInWorker(
  request: UniverExportRequest
): Promise<ExportedWorkbook> {
  const hadWorker = sharedWorker !== null
  try {
    return { bytes: await askWorker(request) }
  } catch (error) {
    if (!hadWorker || !(error instanceof SpreadsheetExportWorkerError)) throw error
    return { bytes: await askWorker(request), workerFallback: "restarted" }
  }
}

async function askWorker(request: UniverExportRequest): Promise<Uint8Array<ArrayBuffer>> {
  const { promise, resolve, reject } = Promise.withResolvers<UniverExportAnswer>()
  const { port1: port, port2 } = new MessageChannel()
  const listening = new AbortController()
  const { signal } = listening
  const fail = (code: SpreadsheetExportWorkerError["code"], message: string): void => {
    sharedWorker?.terminate()
    sharedWorker = null
    reject(new SpreadsheetExportWorkerError(code, message))
  }
  try {
    const isNew = sharedWorker === null
    const worker = (sharedWorker ??= startWorker())
    port.addEventListener("message", ({ data }: MessageEvent<UniverExportAnswer>) => resolve(data))
    port.addEventListener("messageerror", () =>
      fail("unreadable", "The spreadsheet export worker's answer could not be read.")
    )
    port.start()
    worker.addEventListener(
      "error",
      () =>
        fail(isNew ? "unavailable" : "crashed", "The spreadsheet export worker did not answer."),
      { signal }
    )
    worker.postMessage(request, [port2])
    const answer = await promise
    if (answer.status === "completed") return new Uint8Array(answer.data)
    if (answer.status === "failed") {
      throw new SpreadsheetExportRefusalError(answer.code, answer.errorMessage)
    }
    const failure = new Error("The spreadsheet export failed.")
    failure.name = answer.errorName
    throw failure
  } finally {
    listening.abort()
    port.close()
  }
}

/** A worker that was ended meanwhile never answers. */
const COUNT_TIMEOUT_MS = 60_000

/** What a saved workbook holds. Null when nobody can say. */
export async function countFeaturesInWorker(
  workbookBase64: string
): Promise<SpreadsheetFeatureCensus | null> {
  if (!sharedWorker) return null
  const { port1, port2 } = new MessageChannel()
  const { promise, resolve } = Promise.withResolvers<SpreadsheetFeatureCensus | null>()
  port1.addEventListener("message", ({ data }: MessageEvent<SpreadsheetFeatureCensus | null>) =>
    resolve(data)
  )
  port1.start()
  const countedWorkbook = decodeWorkbookBase64(workbookBase64)
  const request: SpreadsheetFeatureCountRequest = { countedWorkbook }
  sharedWorker.postMessage(request, [port2, countedWorkbook.buffer])
  try {
    return await withTimeout(COUNT_TIMEOUT_MS, promise)
  } finally {
    port1.close()
  }
}
