import { WebSocket } from "ws"
import {
  LOCAL_BRIDGE_CLOSE_CODES,
  LOCAL_BRIDGE_MAX_FRAME_BYTES
} from "#shared/service/local-bridge/localBridge.ts"
import type { WsHandshakeOptions } from "../../../service/account/index.ts"
import { LocalBridgeOpenError, type OpenFailure } from "./LocalBridgeOpenError.ts"

export type BuildHandshake = (url: string) => Promise<WsHandshakeOptions>

export interface LocalBridgeConnection {
  /** False when the text was not taken. */
  readonly send: (text: string) => boolean
  readonly close: () => void
  /** Without a word to the other side, which may not hear any. */
  readonly terminate: () => void
  readonly isViaProxy: boolean
}

export interface ConnectionHandlers {
  /** Tells connections apart: one that was given up may still say that it has closed. */
  readonly connectionId: number
  readonly onFrame: (text: string) => void
  readonly onClose: (connectionId: number, closeCode: number) => void
}

/** What waits for a slow line waits here no longer than this, in bytes: more would only grow old in it. */
const MAX_UNSENT_BYTES = 1024 * 1024
/** A frame of the workspace that is larger would cut the connection each time that it came again. */
const MAX_INCOMING_BYTES = 4 * LOCAL_BRIDGE_MAX_FRAME_BYTES

/** Resolves when the service has said that it is ready. */
export async function connectLocalBridgeSocket({
  url,
  buildHandshake,
  readyTimeoutMs,
  handlers
}: {
  readonly url: string
  readonly buildHandshake: BuildHandshake
  readonly readyTimeoutMs: number
  readonly handlers: ConnectionHandlers
}): Promise<LocalBridgeConnection> {
  const { isViaProxy = false, ...handshake } = await buildHandshake(url)
  const socket = new WebSocket(url, {
    ...handshake,
    maxPayload: MAX_INCOMING_BYTES,
    // It would cost more time than it saves on most lines.
    perMessageDeflate: false
  })
  const ready = Promise.withResolvers<LocalBridgeConnection>()
  const { connectionId, onFrame, onClose } = handlers
  let isReady = false
  let isTooBig = false

  const fail = (failure: OpenFailure): void => {
    ready.reject(new LocalBridgeOpenError({ ...failure, isViaProxy }))
    clearTimeout(timer)
    socket.terminate()
  }
  const timer = setTimeout(() => fail({ reason: "connect_timeout" }), readyTimeoutMs)
  const connection: LocalBridgeConnection = {
    isViaProxy,
    send(text) {
      if (socket.readyState !== WebSocket.OPEN || socket.bufferedAmount > MAX_UNSENT_BYTES) {
        return false
      }
      socket.send(text)
      return true
    },
    close: () => socket.close(),
    terminate: () => socket.terminate()
  }

  socket
    .on("unexpected-response", (_request, { statusCode = 0 }) =>
      fail({ reason: statusCode === 401 ? "unauthorized" : "rejected", httpStatus: statusCode })
    )
    .on("error", (cause) => {
      isTooBig = describesTooBig(cause)
      // Later on, the end of the connection follows and says enough.
      if (!isReady) fail({ reason: "connection_failed", cause })
    })
    .on("close", (code) => {
      const closeCode = isTooBig ? LOCAL_BRIDGE_CLOSE_CODES.MESSAGE_TOO_BIG : code
      if (isReady) onClose(connectionId, closeCode)
      else fail({ reason: "closed_before_ready", closeCode })
    })
    .on("message", (data) => {
      const text = (data as Buffer).toString()
      if (!isReady && saysReady(text)) {
        isReady = true
        clearTimeout(timer)
        ready.resolve(connection)
      }
      onFrame(text)
    })
  return ready.promise
}

const describesTooBig = (error: Error): boolean =>
  "code" in error && error.code === "WS_ERR_UNSUPPORTED_MESSAGE_LENGTH"

function saysReady(text: string): boolean {
  try {
    return (JSON.parse(text) as { readonly kind?: unknown }).kind === "ready"
  } catch {
    return false
  }
}
