import { isRecord } from "../helpers/values/isRecord.ts"
import {
  deadline,
  protocol,
  readySignal,
  type FrameRequest,
  type FrameResponse,
  type Opening
} from "./frameMessages.ts"
import type { Exchange, OpenExchanges } from "./OpenExchanges.ts"
import { runError, toRunErrorName } from "./runErrors.ts"

/** A tool may run for as long as it likes. All else takes a moment, even where parents are asked. */
const answerDeadline = 5 * deadline

export interface Answer {
  readonly value: unknown
  /** Of the document that answered. */
  readonly origin: string
}

export interface AskOptions {
  readonly window: Window
  readonly exchanges: OpenExchanges
  /** Whose answer counts. Without them, everybody's. */
  readonly origins?: readonly string[]
  readonly signal?: AbortSignal
  /** Nothing in that window listens. */
  readonly onSilence: () => void
}

/**
 * One request to another window. Who is there shows only when it says that it is ready, and until then it
 * learns nothing of the request.
 */
export function askFrame(
  peer: Window,
  request: FrameRequest,
  { window, exchanges, origins, signal, onSilence }: AskOptions
): Promise<Answer> {
  const { promise, resolve, reject } = Promise.withResolvers<Answer>()
  const { port1: port, port2 } = new MessageChannel()
  const id = crypto.randomUUID()
  const isOver = new AbortController()
  let origin: string | undefined

  // Whoever went, the answer will not come.
  const exchange: Exchange = { peer, end: () => fail(runError("OperationError")) }
  const settle = () => {
    clearTimeout(timer)
    isOver.abort()
    exchanges.delete(exchange)
    port.close()
  }
  const fail = (error: unknown) => {
    settle()
    reject(error)
  }
  const cancel = (error: unknown) => {
    port.postMessage({ kind: "cancel" })
    fail(error)
  }
  let timer = setTimeout(() => {
    cancel(runError("OperationError"))
    onSilence()
  }, deadline)

  const hearReady = (event: MessageEvent) => {
    if (event.source !== peer || event.data !== readySignal(id)) return
    event.stopImmediatePropagation()
    if (origin !== undefined) return
    if (origins && !origins.includes(event.origin)) {
      cancel(runError("OperationError"))
      return
    }
    origin = event.origin
    clearTimeout(timer)
    if (request.kind !== "execute") {
      timer = setTimeout(() => cancel(runError("OperationError")), answerDeadline)
    }
    port.postMessage(request)
  }
  window.addEventListener("message", hearReady, { capture: true, signal: isOver.signal })

  port.addEventListener("message", ({ data }: MessageEvent<FrameResponse | undefined>) => {
    if (origin === undefined || !isRecord(data)) return
    if (data.kind === "error") fail(runError(toRunErrorName(data.name)))
    if (data.kind !== "result") return
    settle()
    resolve({ value: data.value, origin })
  })
  port.addEventListener("messageerror", () => fail(runError("OperationError")))
  port.start()

  signal?.addEventListener("abort", () => cancel(signal.reason), { signal: isOver.signal })
  exchanges.add(exchange)
  const opening: Opening = { protocol, id }
  peer.postMessage(opening, "*", [port2])
  return promise
}
