import { Worker } from "node:worker_threads"
import { limitConcurrency } from "../../server/limitConcurrency.ts"
import type { WorkbookJob } from "./workbookThread.ts"

export type WorkbookRead =
  | { readonly type: "text"; readonly text: string }
  | { readonly type: "too_large"; readonly sizeBytes: number }
  | { readonly type: "unreadable" }

/** The most characters of a workbook's whole text. */
const MAX_XLSX_READ_CHARACTERS = 10_000_000
/** The workbook reader takes seconds for so much, and about thirty times as much memory. */
const MAX_XLSX_UNZIPPED_BYTES = 32_000_000
/** The most characters of a preview. */
const DEFAULT_MAX_XLSX_SERIALIZED_CHARACTERS = 100_000

const TIMEOUT_MS = 30_000
const MAX_HEAP_MB = 1500

/** Each takes a thread and much memory. */
const oneAtATime = limitConcurrency(1)

/**
 * A small file can hold a workbook that takes minutes and all memory to read, and the reader never pauses.
 * So it works in a thread that can be ended.
 */
export function readWorkbookText(
  bytes: Uint8Array,
  { previewAdvice }: { readonly previewAdvice: string }
): Promise<WorkbookRead> {
  return oneAtATime(async () => {
    try {
      const whole = await runInThread({
        type: "whole",
        bytes,
        maxCharacters: MAX_XLSX_READ_CHARACTERS,
        maxUnzippedBytes: MAX_XLSX_UNZIPPED_BYTES
      })
      const text =
        whole ??
        (await runInThread({
          type: "preview",
          bytes,
          advice: previewAdvice,
          maxCharacters: DEFAULT_MAX_XLSX_SERIALIZED_CHARACTERS,
          maxUnzippedBytes: MAX_XLSX_UNZIPPED_BYTES
        }))
      return text === null ? { type: "too_large", sizeBytes: bytes.length } : { type: "text", text }
    } catch {
      return { type: "unreadable" }
    }
  })
}

/** Null when the workbook is too much for the job's limits, for the memory or for the time. */
async function runInThread(job: WorkbookJob): Promise<string | null> {
  const { default: script } = await import("./workbookThread.ts?script")
  const thread = new Worker(script, {
    eval: true,
    workerData: job,
    env: {},
    execArgv: [],
    resourceLimits: { maxOldGenerationSizeMb: MAX_HEAP_MB }
  })
  const { promise, resolve, reject } = Promise.withResolvers<string | null>()
  thread.once("message", resolve)
  thread.once("error", (error) =>
    "code" in error && error.code === "ERR_WORKER_OUT_OF_MEMORY" ? resolve(null) : reject(error)
  )
  const timer = setTimeout(() => resolve(null), TIMEOUT_MS)
  try {
    return await promise
  } finally {
    clearTimeout(timer)
    await thread.terminate()
  }
}
