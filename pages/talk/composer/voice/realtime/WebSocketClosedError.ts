/**
 * Turns a socket's close code into an error that can be read in a log. Codes without an entry
 * count as "for another reason".
 */
const descriptions: Readonly<Record<number, string>> = {
  1000: "the service has ended the session",
  1001: "the service goes away",
  1006: "the connection broke",
  1008: "the service refuses what it was sent",
  1009: "a message was too large",
  1011: "the service has failed",
  1013: "the service is busy"
}

/** The connection ended before all words were there. */
export class WebSocketClosedError extends Error {
  override readonly name: string
  readonly code: number
  readonly description: string
  /** In the service's words, maybe none. */
  readonly reason: string

  constructor(code: number, reason: string) {
    const description = descriptions[code] ?? "for another reason"
    // An empty reason adds nothing: 1006 gives "WebSocket closed (1006): the connection broke".
    // With the reason "idle", " - idle" follows.
    super(`WebSocket closed (${code}): ${description}${reason && ` - ${reason}`}`)
    this.name = `WebSocketClosed(${code})`
    this.code = code
    this.description = description
    this.reason = reason
  }
}
