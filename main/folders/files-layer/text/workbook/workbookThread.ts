import { previewWorkbook } from "./previewWorkbook.ts"
import { serializeWorkbook, type WorkbookLimits } from "./serializeWorkbook.ts"

export type WorkbookJob = WorkbookLimits & { readonly bytes: Uint8Array } & (
    | { readonly type: "whole" }
    | { readonly type: "preview"; readonly advice: string }
  )

// As a classic script it can import nothing at run time.
const { parentPort, workerData } = process.getBuiltinModule("node:worker_threads")
const job = workerData as WorkbookJob

const text =
  job.type === "whole" ? serializeWorkbook(job.bytes, job) : previewWorkbook(job.bytes, job)
// A failure ends the thread, which tells it.
// oxlint-disable-next-line unicorn/require-post-message-target-origin -- ports have none
void text.then((result) => parentPort?.postMessage(result))
