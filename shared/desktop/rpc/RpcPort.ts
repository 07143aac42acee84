import { Listeners } from "#shared/helpers/values/Listeners.ts"

/** One end of a page's private channel to the main process, the same on both sides. */
export interface RpcPort {
  readonly postMessage: (message: unknown) => void
  /** Gives the function that removes the listener. */
  readonly onMessage: (listener: (data: unknown) => void) => () => void
  /** Told once that the other side closed the channel or has gone, never of the own `close`. */
  readonly onClose: (listener: () => void) => () => void
  readonly close: () => void
}

/** What a page posted, when the shell could not carry it. It comes as a message. */
export interface UndeliveredMessage {
  readonly undelivered: unknown
  readonly reason: string
}

type Listener = (message: { readonly data: unknown }) => void

interface Port {
  postMessage(message: unknown): void
  start(): void
  close(): void
}

/** As a browser makes it. */
interface WebPort extends Port {
  addEventListener(event: "message" | "close", listener: Listener): void
  removeEventListener(event: "message" | "close", listener: Listener): void
}

/** As the desktop shell makes it. */
interface ShellPort extends Port {
  on(event: "message", listener: Listener): unknown
  on(event: "close", listener: () => void): unknown
  off(event: "message", listener: Listener): unknown
}

/** Wraps a message port and starts it. */
export function toRpcPort(port: WebPort | ShellPort): RpcPort {
  const closeListeners = new Listeners()
  let isOpen = true

  const hearClose = (): void => {
    if (!isOpen) return
    isOpen = false
    closeListeners.tell()
  }
  if ("addEventListener" in port) port.addEventListener("close", hearClose)
  else port.on("close", hearClose)
  // A port of the shell tells at once what waits in it, and nobody listens yet.
  const startSoon = async (): Promise<void> => {
    await Promise.resolve()
    if (isOpen) port.start()
  }
  void startSoon()

  return {
    postMessage: (message) => port.postMessage(message),
    onMessage(listener) {
      const hear: Listener = ({ data }) => listener(data)
      if ("addEventListener" in port) {
        port.addEventListener("message", hear)
        return () => port.removeEventListener("message", hear)
      }
      port.on("message", hear)
      return () => void port.off("message", hear)
    },
    onClose: closeListeners.subscribe,
    close() {
      isOpen = false
      port.close()
    }
  }
}
