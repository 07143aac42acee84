import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { CodeClient } from "./client/createCodeClient.ts"

/** After a refused stream. One that was only cut off comes back by itself. */
const reopenDelayMs = 10_000

export interface NotificationListener {
  readonly onNotification: (notification: Notification) => void
  /** False when nothing is heard for a while, true once it is: what has happened meanwhile was missed. */
  readonly onOpenChange: (isOpen: boolean) => void
  /** From now on all is heard. What was read while the stream opened may be old already. */
  readonly onListening?: () => void
}

const streams = new WeakMap<CodeClient, NotificationStream>()

/**
 * Tells of changes to sessions and projects until the returned function is called. All listeners share one
 * stream: where no two may listen to the same, a second one would end the first.
 */
export function listenToNotifications(
  client: CodeClient,
  listener: NotificationListener
): () => void {
  const stream = streams.get(client) ?? new NotificationStream(client)
  streams.set(client, stream)
  return stream.listen(listener)
}

class NotificationStream {
  readonly #client: CodeClient
  readonly #listeners = new Listeners<[tell: (listener: NotificationListener) => void]>()
  #isOpen = true
  #close = (): void => {}

  constructor(client: CodeClient) {
    this.#client = client
  }

  listen(listener: NotificationListener): () => void {
    const stop = this.#listeners.subscribe((tell) => tell(listener))
    if (this.#listeners.size === 1) this.#open()
    else if (!this.#isOpen) listener.onOpenChange(false)
    return () => {
      stop()
      if (this.#listeners.size === 0) this.#close()
    }
  }

  #open(): void {
    this.#isOpen = true
    const stream = this.#client.notifications.events.subscribe(
      {},
      {
        onStarted: () => this.#listeners.tell(({ onListening }) => onListening?.()),
        onData: ({ data }) => this.#listeners.tell(({ onNotification }) => onNotification(data)),
        onError: () => this.#openLater(),
        onComplete: () => this.#openLater()
      }
    )
    this.#close = () => stream.unsubscribe()
  }

  #openLater(): void {
    // Also said of a stream that was closed because nobody listens any more.
    if (!this.#isOpen || this.#listeners.size === 0) return
    this.#isOpen = false
    const timer = setTimeout(() => {
      this.#open()
      this.#tell(true)
    }, reopenDelayMs)
    this.#close = () => clearTimeout(timer)
    this.#tell(false)
  }

  #tell(isOpen: boolean): void {
    this.#listeners.tell(({ onOpenChange }) => onOpenChange(isOpen))
  }
}
