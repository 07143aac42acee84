import { type BackoffOptions, computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import { isFinalOpenError } from "../socket/classifyConnectFailure.ts"
import type {
  ConnectionHandlers,
  LocalBridgeConnection
} from "../socket/connectLocalBridgeSocket.ts"
import { LocalBridgeOpenError } from "../socket/LocalBridgeOpenError.ts"
import type { Timers } from "./Timers.ts"

export type Connect = (handlers: ConnectionHandlers) => Promise<LocalBridgeConnection>

/** What has gone wrong while no attempt has come to an end. */
const noAttemptFinished = new LocalBridgeOpenError({ reason: "connect_timeout" })

interface AttemptOptions {
  readonly connect: Connect
  /** Of the latest connection. What older ones still have to say is nobody's concern. */
  readonly onFrame: (text: string) => void
  readonly onClose: (closeCode: number) => void
  readonly backoff: BackoffOptions
  readonly timers: Timers
}

/** Tries to connect, again and again. */
export class ConnectAttempts {
  readonly #options: AttemptOptions
  #connectionId = 0
  #attemptCount = 0
  #isViaProxy = false
  #lastFailure: unknown = noAttemptFinished
  /** Ends a wait before the next attempt. */
  #wakeRetry: (() => void) | null = null

  constructor(options: AttemptOptions) {
    this.#options = options
  }

  /** Over the whole life of the session. */
  get summary(): { readonly attemptCount: number; readonly isViaProxy: boolean } {
    return { attemptCount: this.#attemptCount, isViaProxy: this.#isViaProxy }
  }

  /** Since the last run began. */
  get lastFailure(): unknown {
    return this.#lastFailure
  }

  /** A connection, a failure after which another attempt would be in vain, or null when nobody wants one any more. */
  async tryConnecting({
    isWanted,
    delayMs = 0
  }: {
    readonly isWanted: () => boolean
    readonly delayMs?: number
  }): Promise<
    { readonly connection: LocalBridgeConnection } | { readonly refusal: unknown } | null
  > {
    this.#lastFailure = noAttemptFinished
    if (delayMs > 0) await this.#waitBeforeRetry(delayMs)
    for (let failureCount = 1; isWanted(); failureCount++) {
      this.#attemptCount++
      try {
        const connection = await this.#connect()
        if (isWanted()) {
          this.#isViaProxy = connection.isViaProxy
          return { connection }
        }
        connection.close()
      } catch (error) {
        if (!isWanted()) return null
        this.#lastFailure = error
        this.#isViaProxy = error instanceof LocalBridgeOpenError && error.isViaProxy
        if (isFinalOpenError(error)) return { refusal: error }
        await this.#waitBeforeRetry(computeBackoffDelay(failureCount, this.#options.backoff))
      }
    }
    return null
  }

  /** Has whoever waits look whether a connection is still wanted. */
  wake(): void {
    this.#wakeRetry?.()
  }

  #connect(): Promise<LocalBridgeConnection> {
    const { connect, onFrame, onClose } = this.#options
    const connectionId = ++this.#connectionId
    return connect({
      connectionId,
      onFrame: (text) => {
        if (connectionId === this.#connectionId) onFrame(text)
      },
      onClose: (id, closeCode) => {
        if (id === this.#connectionId) onClose(closeCode)
      }
    })
  }

  async #waitBeforeRetry(delayMs: number): Promise<void> {
    const { promise, resolve } = Promise.withResolvers<void>()
    this.#wakeRetry = resolve
    this.#options.timers.set("retry", delayMs, resolve)
    await promise
  }
}
