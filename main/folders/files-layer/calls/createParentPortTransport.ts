import type { JSONRPCMessage, Transport } from "@modelcontextprotocol/server"
import type { MessageFromFilesLayer } from "#shared/desktop/files-layer/messages.ts"
import type { JsonRpcMessage } from "./jsonRpc.ts"

/** The way to the main process. */
export interface HostPort {
  readonly post: (message: MessageFromFilesLayer) => void
}

export interface ParentPortTransport extends Transport {
  /** Takes a message that came over the port. */
  readonly receive: (message: JsonRpcMessage) => void
}

/** Each message of the port carries one of MCP, as it is. */
export function createParentPortTransport(port: HostPort): ParentPortTransport {
  const transport: ParentPortTransport = {
    start: () => Promise.resolve(),
    send(message) {
      port.post({ kind: "mcp", message })
      return Promise.resolve()
    },
    close() {
      transport.onclose?.()
      return Promise.resolve()
    },
    // Whoever answers checks the message first.
    receive: (message) => transport.onmessage?.(message as JSONRPCMessage)
  }
  return transport
}
