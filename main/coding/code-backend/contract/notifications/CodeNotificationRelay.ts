/*
 * Shares a single cloud subscription among many readers: the first one opens it and the last one
 * to leave closes it. What the subscription tells goes through `step`, which gives the next status
 * and says whether readers get an event or are ended. A subscription that ends by itself is opened
 * again after a growing delay. At most one of `#subscription` and `#retry` is set at a time, and
 * new readers open a connection only when neither is.
 */
import { TRPCError } from "@trpc/server"
import {
  observable,
  observableToAsyncIterable,
  type Observer,
  type Unsubscribable
} from "@trpc/server/observable"
import { computeBackoffDelay } from "#shared/helpers/retry/index.ts"
import type { Notification } from "#shared/service/code/notifications.ts"
import type { CodeProcedureClient } from "../createCodeTrpcClient.ts"
import { sourceChanged } from "./sourceChanged.ts"
import { interruption, step, type RelaySignal, type RelayStatus } from "./step.ts"

/** Readers whose stream was ended come back at once. */
const RETURN_MS = 5000

type Reader = Observer<Notification, TRPCError>

const reachability = (status: NonNullable<RelayStatus>): Notification =>
  sourceChanged("cloud", status === "live")

/** One subscription to the cloud's notifications for all who read them. It is open while somebody does. */
export class CodeNotificationRelay {
  readonly #cloud: CodeProcedureClient["notifications"]["events"]
  readonly #readers = new Set<Reader>()
  /**
   * Null while nothing is known yet. Readers who join then are told nothing until the status
   * changes.
   */
  #status: RelayStatus = null
  #subscription: Unsubscribable | null = null
  #retry: NodeJS.Timeout | undefined
  /**
   * Failures in a row. Being live or disconnecting sets it back to 0.
   */
  #failures = 0

  constructor(cloud: CodeProcedureClient["notifications"]["events"]) {
    this.#cloud = cloud
  }

  stream(signal: AbortSignal): AsyncIterable<Notification> {
    const events = observable<Notification, TRPCError>((reader) => {
      this.#readers.add(reader)
      // Somebody who joins late would otherwise not learn how things are until the next change.
      if (this.#status) reader.next(reachability(this.#status))
      if (!this.#subscription && !this.#retry) this.#open()
      return () => {
        // False for readers whom `close` or `#endReaders` has already removed. Their teardown must
        // not close the subscription, which is kept for their return.
        if (this.#readers.delete(reader)) this.#closeUnlessRead()
      }
    })
    return observableToAsyncIterable(events, signal)
  }

  /** All who read it have to turn to another one. */
  close(): void {
    // The set is emptied before anybody hears the error, so the teardown that each error sets off
    // finds nothing left to do.
    const readers = Array.from(this.#readers)
    this.#readers.clear()
    this.#disconnect()
    for (const reader of readers) reader.error(interruption())
  }

  #disconnect(): void {
    clearTimeout(this.#retry)
    this.#retry = undefined
    const subscription = this.#subscription
    // What ends it on purpose is no reason to open it again.
    this.#subscription = null
    subscription?.unsubscribe()
    this.#status = null
    this.#failures = 0
  }

  #closeUnlessRead(): void {
    if (this.#readers.size === 0) this.#disconnect()
  }

  #open(): void {
    this.#retry = undefined
    const subscription = this.#cloud.subscribe(
      {},
      {
        onData: ({ data }) => this.#take({ type: "data", data }),
        onConnectionStateChange: ({ state, error }) => this.#take({ type: "state", state, error }),
        onError: (error) => this.#reopen(error),
        onComplete: () => this.#reopen(null)
      }
    )
    this.#subscription = subscription
  }

  /** A stream that is refused while it opens does not try again by itself. */
  #reopen(error: unknown): void {
    // After `#disconnect` there is no subscription, so a late end opens nothing. A second end
    // during the wait does not start another timer.
    if (!this.#subscription || this.#retry) return
    this.#subscription = null
    // Counted before use: the first failure asks for the delay of attempt 1, the second for that
    // of attempt 2.
    this.#retry = setTimeout(
      () => this.#open(),
      computeBackoffDelay(++this.#failures, { jitter: "equal" })
    )
    this.#retry.unref()
    // The timer is already set here, so readers who are ended by this and return at once join the
    // wait instead of opening a second connection.
    this.#take({ type: "state", state: "connecting", error })
  }

  #take(signal: RelaySignal): void {
    const before = this.#status
    const { status, outputs } = step(before, signal)
    this.#status = status
    if (status === "live") this.#failures = 0
    // An end says enough.
    if (status && status !== before && outputs.length === 0) {
      for (const reader of this.#readers) reader.next(reachability(status))
    }
    for (const output of outputs) {
      if (output.type === "event") for (const reader of this.#readers) reader.next(output.event)
      else this.#endReaders(output.error)
    }
  }

  #endReaders(error: TRPCError): void {
    const readers = Array.from(this.#readers)
    this.#readers.clear()
    for (const reader of readers) reader.error(error)
    // For 5000 ms the subscription, or the wait for the next one, goes on without readers. If
    // somebody has returned by then it stays, otherwise it is closed.
    setTimeout(() => this.#closeUnlessRead(), RETURN_MS).unref()
  }
}
