import { StreamableHTTPClientTransport } from "@modelcontextprotocol/client"

/** The data of the error with which a request ends when its server has gone. No server can name it. */
export const CONNECTION_LOST = crypto.randomUUID()

/** By the protocol, of any trouble with a server. */
const SERVER_ERROR = -32_000

type Send = StreamableHTTPClientTransport["send"]

/** Ends a request as soon as its answer breaks off: the client itself would wait on for it. */
export class WebTransport extends StreamableHTTPClientTransport {
  override send(...[message, options]: Parameters<Send>): ReturnType<Send> {
    const breakOff = () => {
      if (Array.isArray(message) || !("method" in message && "id" in message)) return
      const error = {
        code: SERVER_ERROR,
        message: "The server has gone",
        data: CONNECTION_LOST
      }
      // Nobody waits for it any more where the answer was complete.
      this.onmessage?.({ jsonrpc: "2.0", id: message.id, error })
    }
    return super.send(message, { ...options, onRequestStreamEnd: breakOff })
  }
}
