import type { SchemaAnswer, SchemaQuestion } from "#shared/helpers/json-schema/index.ts"

/** A pattern that needs longer may never end. */
const TIME_LIMIT_MS = 1000

let starting: Promise<Worker> | undefined
let line: Promise<unknown> = Promise.resolve()

/**
 * Checks a value beside the page, one after the other. Null when that took too long, or there is no
 * worker: then only the service can tell.
 */
export function checkInWorker(question: SchemaQuestion): Promise<SchemaAnswer | null> {
  const answer = line.then(() => ask(question))
  line = answer
  return answer
}

async function ask(question: SchemaQuestion): Promise<SchemaAnswer | null> {
  try {
    starting ??= startWorker()
    const worker = await starting
    const answer = hear(worker, AbortSignal.timeout(TIME_LIMIT_MS))
    worker.postMessage(question, [])
    return (await answer) as SchemaAnswer
  } catch {
    void starting?.then((worker) => worker.terminate()).catch(() => {})
    starting = undefined
    return null
  }
}

async function startWorker(): Promise<Worker> {
  // In one expression, or the build takes the worker for a picture.
  const worker = new Worker(
    new URL("../../../../../workers/json-schema/start.ts", import.meta.url),
    { type: "module" }
  )
  // Loading it is no part of a check.
  await hear(worker)
  return worker
}

/** What the worker says next. */
function hear(worker: Worker, limit?: AbortSignal): Promise<unknown> {
  const done = new AbortController()
  const { signal } = done
  return new Promise<unknown>((resolve, reject) => {
    worker.addEventListener("message", ({ data }) => resolve(data), { signal })
    worker.addEventListener("error", () => reject(new Error("The worker has failed")), { signal })
    limit?.addEventListener("abort", () => reject(new Error("The check has no end")), { signal })
  }).finally(() => done.abort())
}
