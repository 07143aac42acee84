/*
 * Serves one request over a channel: it tells the asking window that it is ready, passes the first
 * message on the port to the callback, and posts back the result or an error's name. The timer
 * limits only the wait for that message, not the work. Every ending stops the timer, drops the
 * exchange and closes the port.
 */
import { isRecord } from "../helpers/values/isRecord.ts"
import { deadline, readySignal, type FrameResponse } from "./frameMessages.ts"
import type { Exchange, OpenExchanges } from "./OpenExchanges.ts"
import { toRunErrorName, type RunErrorName } from "./runErrors.ts"

export interface Caller {
  readonly peer: Window
  readonly origin: string
  readonly id: string
  readonly port: MessagePort
}

/** Takes one request of another window, and tells it the answer or the name of what went wrong. */
export function answerFrame(
  { peer, origin, id, port }: Caller,
  exchanges: OpenExchanges,
  answer: (request: unknown, signal: AbortSignal) => Promise<unknown>
): void {
  const work = new AbortController()
  let isAsked = false

  const close = () => {
    clearTimeout(timer)
    exchanges.delete(exchange)
    port.close()
  }
  const fail = (name: RunErrorName) => {
    // Sent before the port closes, since a closed port delivers nothing more.
    send({ kind: "error", name })
    work.abort()
    close()
  }
  const send = (response: FrameResponse) => port.postMessage(response)
  const exchange: Exchange = { peer, end: fail }
  const timer = setTimeout(() => fail("OperationError"), deadline)

  port.addEventListener("messageerror", () => fail("OperationError"))
  port.addEventListener("message", async ({ data }: MessageEvent<unknown>) => {
    if (isRecord(data) && data.kind === "cancel") {
      work.abort()
      close()
      return
    }
    if (isAsked) return
    isAsked = true
    clearTimeout(timer)
    try {
      send({ kind: "result", value: await answer(data, work.signal) })
      close()
    } catch (error) {
      fail(toRunErrorName(error instanceof DOMException ? error.name : undefined))
    }
  })
  port.start()
  exchanges.add(exchange)
  // Comes last, when the port already listens. The browser drops it if the window has moved to
  // another origin.
  peer.postMessage(readySignal(id), origin)
}
