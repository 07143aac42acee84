import { STATUS_CODES } from "node:http"
import type { Duplex } from "node:stream"

/** Answers a connection that wants to become a WebSocket and can't. */
export function refuseUpgrade(socket: Duplex, status: number): void {
  const headers = "connection: close\r\ncontent-length: 0"
  socket.end(`HTTP/1.1 ${status} ${STATUS_CODES[status]}\r\n${headers}\r\n\r\n`)
}
