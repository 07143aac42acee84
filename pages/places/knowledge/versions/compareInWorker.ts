import type { BlockNode } from "#engines/markdown/index.ts"
import type {
  Difference,
  DifferencePart,
  DifferenceQuestion
} from "#shared/records/knowledge/difference.ts"

/** Compares two texts beside the page, for as long as somebody wants to know. */
export function compareInWorker(
  question: DifferenceQuestion,
  signal: AbortSignal
): Promise<Difference> {
  // In one expression, or the build takes the worker for a picture.
  const worker = new Worker(
    new URL("../../../../workers/knowledge-difference/start.ts", import.meta.url),
    { type: "module" }
  )
  const { promise, resolve, reject } = Promise.withResolvers<Difference>()
  const children: BlockNode[] = []
  worker.addEventListener("message", ({ data }: MessageEvent<DifferencePart>) => {
    if ("blocks" in data) children.push(...data.blocks)
    else resolve({ root: { type: "root", children }, patch: data.patch })
  })
  worker.addEventListener("error", () => reject(new Error("The comparison has failed")))
  signal.addEventListener("abort", () => reject(signal.reason as Error))
  worker.postMessage(question, [])
  return promise.finally(() => worker.terminate())
}
