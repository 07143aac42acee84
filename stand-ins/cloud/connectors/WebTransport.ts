import { StreamableHTTPClientTransport } from "@modelcontextprotocol/client"

/** Of the error with which a request ends when its server has gone. */
export const CONNECTION_LOST = -32_000

type Send = StreamableHTTPClientTransport["send"]

/** Ends a request as soon as its answer breaks off: the client itself would wait on for it. */
export class WebTransport extends StreamableHTTPClientTransport {
  override send(...[message, options]: Parameters<Send>): ReturnType<Send> {
    const breakOff = () => {
      if (Array.isArray(message) || !("method" in message && "id" in message)) return
      const error = { code: CONNECTION_LOST, message: "The server has gone" }
      // Nobody waits for it any more where the answer was complete.
      this.onmessage?.({ jsonrpc: "2.0", id: message.id, error })
    }
    return super.send(message, { ...options, onRequestStreamEnd: breakOff })
  }
}
