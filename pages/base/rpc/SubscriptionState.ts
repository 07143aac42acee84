import type { SubscriptionSnapshot, SubscriptionStore } from "#shared/desktop/rpc/index.ts"
import { Listeners } from "#shared/helpers/values/Listeners.ts"

/** What hears of a subscription. */
export interface Follower<Value> {
  readonly onValue: (value: Value) => void
  /** Values may have changed unseen. */
  readonly onStale: () => void
  /** There is no value to come, for now or for good. */
  readonly onFailure: (error: unknown) => void
}

/**
 * Nobody listens for a moment while a waiting view is drawn at last, and while one view gives way to
 * another. The subscription outlives such moments.
 */
const REST_DELAY_MS = 1000

/** The state of one subscription, which is followed only while somebody wants to know. */
export class SubscriptionState<Value> implements SubscriptionStore<Value> {
  readonly #follow: (follower: Follower<Value>) => () => void
  readonly #listeners = new Listeners()
  #snapshot: SubscriptionSnapshot<Value> = { status: "loading" }
  #ready = Promise.withResolvers<void>()
  #isAwaited = false
  #stop: (() => void) | null = null
  #restTimer: ReturnType<typeof setTimeout> | undefined

  constructor(follow: (follower: Follower<Value>) => () => void) {
    this.#follow = follow
  }

  getSnapshot = (): SubscriptionSnapshot<Value> => this.#snapshot

  subscribe = (listener: () => void): (() => void) => {
    const stop = this.#listeners.subscribe(listener)
    this.#start()
    return () => {
      stop()
      this.#restSoon()
    }
  }

  ready = (): Promise<void> => {
    if (this.#snapshot.status === "loading") {
      this.#isAwaited = true
      this.#start()
    }
    return this.#ready.promise
  }

  /** Ends it now, and not in a moment, unless somebody listens. */
  restNow = (): void => {
    if (this.#isAwaited || this.#listeners.size > 0) return
    clearTimeout(this.#restTimer)
    this.#rest()
  }

  #start(): void {
    clearTimeout(this.#restTimer)
    this.#restTimer = undefined
    this.#stop ??= this.#follow({
      onValue: (value) => this.#change({ status: "ready", value, stale: false }),
      onStale: () => this.#markStale(),
      onFailure: (error) => {
        if (this.#snapshot.status === "loading") this.#change({ status: "failed", error })
        else this.#markStale()
      }
    })
  }

  #markStale(): void {
    if (this.#snapshot.status !== "ready" || this.#snapshot.stale) return
    this.#change({ ...this.#snapshot, stale: true })
  }

  #change(snapshot: SubscriptionSnapshot<Value>): void {
    this.#snapshot = snapshot
    this.#isAwaited = false
    this.#ready.resolve()
    this.#listeners.tell()
    this.#restSoon()
  }

  #restSoon(): void {
    if (this.#isAwaited || this.#listeners.size > 0) return
    this.#restTimer ??= setTimeout(() => this.#rest(), REST_DELAY_MS)
  }

  #rest(): void {
    this.#restTimer = undefined
    this.#stop?.()
    this.#stop = null
    if (this.#snapshot.status === "ready") {
      this.#snapshot = { ...this.#snapshot, stale: true }
    } else if (this.#snapshot.status === "failed") {
      // Whoever asks next gets another try.
      this.#snapshot = { status: "loading" }
      this.#ready = Promise.withResolvers()
    }
  }
}
