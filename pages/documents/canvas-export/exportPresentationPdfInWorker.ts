import type {
  PresentationPdfAnswer,
  PresentationPdfRequest
} from "#shared/records/presentations/index.ts"

/** Makes a PDF of a deck, with a page for each slide. The bytes are given away, and the worker ends with it. */
export async function exportPresentationPdfInWorker(
  pptx: ArrayBuffer,
  title?: string,
  signal?: AbortSignal
): Promise<Uint8Array<ArrayBuffer>> {
  signal?.throwIfAborted()
  // In one expression, or the build takes the worker for a picture.
  const worker = new Worker(
    new URL("../../../workers/presentation-pdf/start.ts", import.meta.url),
    { type: "module" }
  )
  const { promise, resolve, reject } = Promise.withResolvers<Uint8Array<ArrayBuffer>>()
  const cancel = () => reject(signal?.reason as Error)
  worker.addEventListener("message", ({ data }: MessageEvent<PresentationPdfAnswer>) => {
    if (data.status === "success") resolve(data.pdf as Uint8Array<ArrayBuffer>)
    else reject(new Error(data.message))
  })
  worker.addEventListener("messageerror", () =>
    reject(new Error("The PDF export worker's answer could not be read."))
  )
  worker.addEventListener("error", ({ message }) =>
    reject(new Error(message || "The PDF export worker failed."))
  )
  signal?.addEventListener("abort", cancel)
  try {
    const request: PresentationPdfRequest = { pptx, ...(title !== undefined && { title }) }
    worker.postMessage(request, [pptx])
    return await promise
  } finally {
    signal?.removeEventListener("abort", cancel)
    worker.terminate()
  }
}
