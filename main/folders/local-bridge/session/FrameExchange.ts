import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { FrameFromComputer } from "#shared/service/local-bridge/frames.ts"
import {
  isRequest,
  isResponse,
  type JsonRpcMessage,
  type JsonRpcRequest,
  readCancelledId
} from "../../files-layer/index.ts"
import { IncomingFrames } from "../frames/IncomingFrames.ts"
import { OutgoingFrames } from "../frames/OutgoingFrames.ts"
import type { NumberedFrame } from "../frames/readFrame.ts"
import type { LocalBridgeTiming } from "../limits.ts"
import { createResultTooLargeAnswer } from "./createResultTooLargeAnswer.ts"
import type { Timers } from "./Timers.ts"

interface ExchangeOptions {
  /** To the files layer, each message once and in order. */
  readonly deliver: (message: JsonRpcMessage) => void
  /** The workspace needs the computer no more. */
  readonly onEnd: () => void
  /** False when there is no connection, or when it takes no more. */
  readonly send: (text: string) => boolean
  /** Numbered frames wait until then. */
  readonly isOpen: () => boolean
  readonly timing: Pick<LocalBridgeTiming, "gapWaitMs" | "heartbeatMs">
  readonly timers: Timers
}

/** Messages on their way between the workspace and the files layer, whatever becomes of the connection. */
export class FrameExchange {
  readonly #options: ExchangeOptions
  readonly #incoming = new IncomingFrames()
  readonly #outgoing: OutgoingFrames
  /** By the ids of requests that the files layer has not answered; null for what is no tool's call. */
  readonly #toolNamesInFlight = new Map<JsonRpcRequest["id"], string | null>()

  constructor(options: ExchangeOptions) {
    this.#options = options
    this.#outgoing = new OutgoingFrames(options.timing.heartbeatMs)
  }

  receiveFromFilesLayer(message: JsonRpcMessage): void {
    const id = isResponse(message) ? message.id : null
    const toolName = id === null ? null : this.#toolNamesInFlight.get(id)
    if (id !== null) this.#toolNamesInFlight.delete(id)
    this.#outgoing.add(message, (bytes) =>
      id !== null && toolName ? createResultTooLargeAnswer({ id, toolName, bytes }) : null
    )
    this.flushOutgoing()
  }

  flushOutgoing(): void {
    const { timers, isOpen, send } = this.#options
    timers.clear("flush")
    if (!isOpen()) return
    const waitMs = this.#outgoing.flush(performance.now(), send)
    if (waitMs !== null) timers.set("flush", waitMs, () => this.flushOutgoing())
  }

  /** The workspace has everything up to this number. */
  confirmFromPod(lastSeq: number): void {
    if (this.#outgoing.confirm(lastSeq, performance.now())) this.sendUnconfirmedAgain()
  }

  sendUnconfirmedAgain(): void {
    this.#outgoing.sendAgain()
    this.flushOutgoing()
  }

  /** Goes past all that waits to be sent. */
  askForMissingFrames(): void {
    const lastSeq = this.#incoming.lastDeliveredSeq
    this.#options.send(JSON.stringify({ kind: "resend", lastSeq } satisfies FrameFromComputer))
  }

  acceptNumbered(frame: NumberedFrame): void {
    for (const { isEnd, message } of this.#incoming.accept(frame)) {
      if (isEnd) {
        this.#options.onEnd()
        return
      }
      if (message) this.#deliver(message)
    }
    this.#watchGap()
  }

  #deliver(message: JsonRpcMessage): void {
    const cancelledId = readCancelledId(message)
    if (cancelledId !== null) this.#toolNamesInFlight.delete(cancelledId)
    if (isRequest(message)) {
      // The workspace asks again for what is still under way.
      if (this.#toolNamesInFlight.has(message.id)) return
      this.#toolNamesInFlight.set(message.id, readToolName(message))
    }
    this.#options.deliver(message)
  }

  #watchGap(): void {
    const { timers, timing } = this.#options
    if (!this.#incoming.hasGap) timers.clear("gap")
    else if (!timers.has("gap")) {
      timers.set("gap", timing.gapWaitMs, () => {
        this.askForMissingFrames()
        this.#watchGap()
      })
    }
  }
}

function readToolName({ method, params }: JsonRpcMessage): string | null {
  const name = method === "tools/call" && isRecord(params) ? params["name"] : undefined
  return typeof name === "string" ? name : null
}
