import type {
  PresentationPreview,
  PreviewAnswer,
  PreviewQuestion
} from "#shared/records/presentations/index.ts"

/** Draws the slides of a deck, in a worker that goes with the signal. */
export async function readSlides(file: Blob, signal: AbortSignal): Promise<PresentationPreview> {
  const pptx = await file.arrayBuffer()
  signal.throwIfAborted()
  // In one expression, or the build takes the worker for a picture.
  const worker = new Worker(
    new URL("../../../../workers/presentation-preview/start.ts", import.meta.url),
    { type: "module" }
  )
  const answer = new Promise<PresentationPreview>((resolve, reject) => {
    // First it says that it is there.
    worker.addEventListener("message", ({ data }: MessageEvent<PreviewAnswer | "ready">) => {
      if (data !== "ready") resolve(data.preview)
    })
    worker.addEventListener("error", () => reject(new Error("The slides can't be drawn")))
    signal.addEventListener("abort", () => reject(signal.reason as Error))
  })
  const question: PreviewQuestion = { id: 1, pptx }
  worker.postMessage(question, [pptx])
  return answer.finally(() => worker.terminate())
}
