/** One line between the app and a runtime: a request, an answer or a notification. */
export interface JsonRpcMessage {
  readonly jsonrpc: "2.0"
  readonly id?: string | number
  readonly method?: string
  readonly params?: unknown
  readonly result?: unknown
  readonly error?: unknown
  /** Of a process that carries several connections. */
  readonly channelId?: string
}

export interface AppServerTransportListener {
  readonly onMessage: (message: JsonRpcMessage) => void
  /** No message comes any more, and none gets there. Called once at most. */
  readonly onEnd: (reason: Error) => void
}

/** The way to a runtime and back. */
export interface AppServerTransport {
  /** Called before the first event comes. */
  readonly listen: (listener: AppServerTransportListener) => void
  /** Throws when the message can't be written. */
  readonly send: (message: JsonRpcMessage) => void
  /** The last words on the runtime's error stream, without secrets. */
  readonly stderr: () => string
  readonly isOpen: () => boolean
  /** Lets the other side finish, but not for long. Never fails. */
  readonly close: () => Promise<void>
  /** Begins to end the other side, and returns at once. */
  readonly killSync: () => void
}
