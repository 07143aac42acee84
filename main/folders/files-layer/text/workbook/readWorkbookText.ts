import { Worker } from "node:worker_threads"
import { limitConcurrency } from "../../limits/limitConcurrency.ts"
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
  { previewAdvice, signal }: { readonly previewAdvice: string; readonly signal?: AbortSignal }
): Promise<WorkbookRead> {
  return oneAtATime(async () => {
    try {
      const limits = { bytes, maxUnzippedBytes: MAX_XLSX_UNZIPPED_BYTES }
      const whole = { type: "whole", ...limits, maxCharacters: MAX_XLSX_READ_CHARACTERS } as const
      const preview = {
        type: "preview",
        ...limits,
        advice: previewAdvice,
        maxCharacters: DEFAULT_MAX_XLSX_SERIALIZED_CHARACTERS
      } as const
      const text = (await runInThread(whole, signal)) ?? (await runInThread(preview, signal))
      return text === null ? { type: "too_large", sizeBytes: bytes.length } : { type: "text", text }
    } catch {
      return { type: "unreadable" }
    }
  })
}

/** Null when the workbook is too much for the job's limits, for the memory or for the time. */
async function runInThread(job: WorkbookJob, signal?: AbortSignal): Promise<string | null> {
  const { default: script } = await import("./workbookThread.ts?script")
  signal?.throwIfAborted()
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
  // Others wait for their turn.
  const stop = () => reject(new Error("Nobody waits for the workbook any more"))
  signal?.addEventListener("abort", stop)
  try {
    return await promise
  } finally {
    clearTimeout(timer)
    signal?.removeEventListener("abort", stop)
    await thread.terminate()
  }
}
