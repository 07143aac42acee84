/** Named channels between a bridge script and the main process. */
export const IpcPortChannels = {
  /** One way: the page asks for a port. */
  CONNECT: "ipc-port:connect",
  /** Event: carries the port. */
  PORT: "ipc-port:port"
} as const

/** Messages that a page and its bridge script post to their own window. */
export const IpcPortMessages = {
  REQUEST: "wendle-desktop:ipc-port:request",
  PORT: "wendle-desktop:ipc-port:port"
} as const
