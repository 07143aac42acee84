/** The parts that `connectLocalBridgeSocket.ts` uses; the package has no types of its own. */
declare module "ws" {
  import { EventEmitter } from "node:events"
  import type { Socket } from "node:net"

  interface SocketEvents {
    message: [data: Buffer, isBinary: boolean]
    error: [error: Error]
    close: [code: number, reason: Buffer]
    "unexpected-response": [request: unknown, response: { readonly statusCode?: number }]
  }

  export interface ClientOptions {
    readonly headers?: Readonly<Record<string, string>>
    readonly ca?: string | readonly string[]
    /** Connects in place of the library. */
    readonly createConnection?: () => Socket
    /** Of one message, in bytes. */
    readonly maxPayload?: number
    readonly perMessageDeflate?: boolean
  }

  export class WebSocket extends EventEmitter<SocketEvents> {
    static readonly OPEN: number
    constructor(url: string, options?: ClientOptions)
    readonly readyState: number
    /** Bytes that have not left yet. */
    readonly bufferedAmount: number
    send(text: string): void
    close(): void
    terminate(): void
  }
}
