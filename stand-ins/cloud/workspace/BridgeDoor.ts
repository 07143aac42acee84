import type { IncomingMessage } from "node:http"
import type { Duplex } from "node:stream"
import { WebSocketServer } from "ws"
import {
  LOCAL_BRIDGE_CLOSE_CODES,
  LOCAL_BRIDGE_HEARTBEAT_INTERVAL_MS,
  LOCAL_BRIDGE_MAX_FRAME_BYTES,
  LOCAL_BRIDGE_PATH
} from "#shared/service/local-bridge/localBridge.ts"
import { refuseUpgrade } from "../base/refuseUpgrade.ts"
import { BridgeLine } from "./BridgeLine.ts"
import { type BridgeFault, BridgeTrouble } from "./BridgeTrouble.ts"

/** Where people's computers wait for the workspaces of their requests. */
export class BridgeDoor {
  readonly #server = new WebSocketServer({
    noServer: true,
    maxPayload: LOCAL_BRIDGE_MAX_FRAME_BYTES
  })
  readonly #heartbeatMs: number
  /** By person and request: whoever comes first, the computer or the workspace, waits for the other. */
  readonly #lines = new Map<string, BridgeLine>()
  /** Of requests that are done. */
  readonly #done = new Set<string>()
  #trouble = new BridgeTrouble()

  constructor(heartbeatMs = LOCAL_BRIDGE_HEARTBEAT_INTERVAL_MS) {
    this.#heartbeatMs = heartbeatMs
  }

  /** From now on this goes wrong, and nothing else. */
  disturb(fault: BridgeFault): void {
    this.#trouble = new BridgeTrouble(fault)
  }

  /** Every computer is sent away for a moment, as when the service gets a new version. */
  restart(): void {
    for (const line of this.#lines.values()) {
      line.disconnect(LOCAL_BRIDGE_CLOSE_CODES.SERVICE_RESTART)
    }
  }

  /** A connection that wants to become a WebSocket. Null for somebody that nobody knows. */
  accept(request: IncomingMessage, socket: Duplex, head: Buffer, personId: string | null): void {
    const requestId = readRequestId(request)
    const status =
      this.#trouble.refuse() ??
      (personId === null ? 401 : undefined) ??
      (requestId === null || this.#done.has(toKey(personId, requestId)) ? 404 : undefined)
    if (status !== undefined) {
      refuseUpgrade(socket, status)
      return
    }
    this.#server.handleUpgrade(request, socket, head, (computer) =>
      this.lineOf(personId!, requestId!).attach(computer)
    )
  }

  lineOf(personId: string, requestId: string): BridgeLine {
    const key = toKey(personId, requestId)
    const known = this.#lines.get(key)
    if (known) return known
    const line = new BridgeLine({
      readTrouble: () => this.#trouble,
      heartbeatMs: this.#heartbeatMs,
      onDone: () => {
        this.#lines.delete(key)
        this.#done.add(key)
      }
    })
    this.#lines.set(key, line)
    return line
  }

  close(): void {
    for (const line of this.#lines.values()) line.forget()
  }
}

const toKey = (personId: string | null, requestId: string): string => `${personId} ${requestId}`

function readRequestId({ url = "" }: IncomingMessage): string | null {
  const prefix = `${LOCAL_BRIDGE_PATH}/`
  return url.startsWith(prefix) ? decodeURIComponent(url.slice(prefix.length)) : null
}
