import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import type { RpcAppServerConnection } from "../connection/RpcAppServerConnection.ts"

type Opening = Promise<RpcAppServerConnection | null>

/** A connection that waits for the next lease, so that opening a session need not wait for a process. */
export class SpareConnection {
  readonly #open: () => Promise<RpcAppServerConnection>
  /** Null also for one that did not come to be. */
  #opening: Opening | null = null
  #timer: NodeJS.Timeout | undefined
  /** In a row, while they waited. */
  #deaths = 0
  #isStopped = false

  constructor(open: () => Promise<RpcAppServerConnection>) {
    this.#open = open
  }

  warm(): void {
    if (this.#isStopped || this.#opening || this.#timer) return
    const opening: Opening = this.#open().then(
      (connection) => {
        connection.onError(() => this.#drop(opening) && this.#warmLater())
        return connection
      },
      () => {
        this.#drop(opening)
        return null
      }
    )
    this.#opening = opening
  }

  /** Somebody else's from now on. */
  take(): Opening {
    const opening = this.#opening
    this.#opening = null
    return opening ?? Promise.resolve(null)
  }

  /** The last one did its work, so another is worth its start. */
  noteUsed(): void {
    this.#deaths = 0
  }

  /** Gives it up if it is stale. Null for one that is good, or that somebody has taken meanwhile. */
  async takeIf(
    isStale: (connection: RpcAppServerConnection) => boolean
  ): Promise<RpcAppServerConnection | null> {
    const opening = this.#opening
    const connection = await opening
    return connection && isStale(connection) && this.#drop(opening) ? connection : null
  }

  stop(): Opening {
    this.#isStopped = true
    clearTimeout(this.#timer)
    return this.take()
  }

  #drop(opening: Opening | null): boolean {
    if (this.#opening !== opening) return false
    this.#opening = null
    return true
  }

  /** A runtime that can't live here would otherwise be started for ever. */
  #warmLater(): void {
    this.#deaths += 1
    const delay = { baseMs: 1000, capMs: 600_000, jitter: "none" } as const
    this.#timer = setTimeout(
      () => {
        this.#timer = undefined
        this.warm()
      },
      computeBackoffDelay(this.#deaths, delay)
    ).unref()
  }
}
