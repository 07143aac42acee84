import type {
  PresentationPreview,
  PreviewAnswer,
  PreviewQuestion
} from "#shared/records/presentations/index.ts"

/** Whoever looks through a folder opens the next deck by then. */
const KEEP_MS = 30_000

/** It has its fonts already, which takes longer than most decks. */
let waiting: { readonly worker: Worker; readonly timer: ReturnType<typeof setTimeout> } | null =
  null

/** Draws the slides of a deck, in a worker that ends with the signal. */
export async function readSlides(file: Blob, signal: AbortSignal): Promise<PresentationPreview> {
  const worker = takeWorker()
  try {
    const pptx = await file.arrayBuffer()
    signal.throwIfAborted()
    const preview = await ask(worker, { id: 1, pptx }, signal)
    // A deck that can't be drawn whole may have left something broken.
    if (preview.type === "ready" && preview.slides.length === preview.slideCount) keep(worker)
    else worker.terminate()
    return preview
  } catch (error) {
    worker.terminate()
    throw error
  }
}

function takeWorker(): Worker {
  if (waiting) {
    const { worker, timer } = waiting
    clearTimeout(timer)
    waiting = null
    return worker
  }
  // In one expression, or the build takes the worker for a picture.
  return new Worker(new URL("../../../../workers/presentation-preview/start.ts", import.meta.url), {
    type: "module"
  })
}

/** For the next deck. Two that were open at once leave one. */
function keep(worker: Worker): void {
  if (waiting) {
    worker.terminate()
    return
  }
  const end = (): void => {
    waiting = null
    worker.terminate()
  }
  waiting = { worker, timer: setTimeout(end, KEEP_MS) }
}

async function ask(
  worker: Worker,
  question: PreviewQuestion,
  leaving: AbortSignal
): Promise<PresentationPreview> {
  const listening = new AbortController()
  const { signal } = listening
  const answer = new Promise<PresentationPreview>((resolve, reject) => {
    // A new one says first that it is there.
    const hear = ({ data }: MessageEvent<PreviewAnswer | "ready">) => {
      if (data !== "ready") resolve(data.preview)
    }
    worker.addEventListener("message", hear, { signal })
    const fail = () => reject(new Error("The slides can't be drawn"))
    worker.addEventListener("error", fail, { signal })
    leaving.addEventListener("abort", () => reject(leaving.reason as Error), { signal })
  })
  worker.postMessage(question, [question.pptx])
  return answer.finally(() => listening.abort())
}
