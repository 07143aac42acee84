import type { AppServerTransport, AppServerTransportListener } from "./AppServerTransport.ts"

/** Several connections over one process. Lines with a `channelId` belong to that channel. */
export class ChannelTransports {
  readonly #process: AppServerTransport
  /** By channel. The process's own lines have none. */
  readonly #listeners = new Map<string | undefined, AppServerTransportListener>()

  constructor(process: AppServerTransport, onEnd: () => void) {
    this.#process = process
    process.listen({
      onMessage: (message) => this.#listeners.get(message.channelId)?.onMessage(message),
      onEnd: (reason) => {
        this.end(reason)
        onEnd()
      }
    })
  }

  /** `close` tells the other side that the channel ends. Killing one kills the process. */
  open(channelId: string | undefined, close: () => Promise<void>): AppServerTransport {
    const process = this.#process
    let closing: Promise<void> | null = null
    return {
      listen: (listener) => void this.#listeners.set(channelId, listener),
      send(message) {
        if (closing) throw new Error("App server channel is closed")
        process.send(channelId === undefined ? message : { ...message, channelId })
      },
      stderr: () => process.stderr(),
      isOpen: () => !closing && process.isOpen(),
      close: () => (closing ??= close().finally(() => this.#listeners.delete(channelId))),
      killSync: () => process.killSync()
    }
  }

  /** Ends all channels, for one reason. */
  end(reason: Error): void {
    const listeners = [...this.#listeners.values()]
    this.#listeners.clear()
    for (const { onEnd } of listeners) onEnd(reason)
  }
}
