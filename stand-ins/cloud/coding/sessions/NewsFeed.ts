import { randomUUID } from "node:crypto"
import { EventEmitter } from "node:events"
import type { Notification } from "#shared/service/code/notifications.ts"

type News = Notification extends infer One
  ? One extends { readonly data: infer Data; readonly type: infer Type }
    ? { readonly type: Type; readonly data: Data }
    : never
  : never

/** Whoever has missed more reads the lists anew. */
const maxKept = 500

/** What has changed in one person's sessions, for whoever listens. */
export class NewsFeed {
  /** Tells that there is more. */
  readonly arrivals = new EventEmitter<{ more: [] }>().setMaxListeners(0)
  /** Another run of the service knows nothing of this one's news. */
  readonly #run = randomUUID().slice(0, 8)
  #count = 0
  #kept: readonly Notification[] = []

  publish(news: News, timestamp: number): void {
    const notification = { ...news, id: `${this.#run}:${++this.#count}`, timestamp }
    this.#kept = [...this.#kept, notification as Notification].slice(-maxKept)
    this.arrivals.emit("more")
  }

  /** The name of what came last. */
  get latestId(): string {
    return `${this.#run}:${this.#count}`
  }

  /** All that came after that one. */
  since(id: string, now: number): readonly Notification[] {
    if (id === this.latestId) return []
    const [run, count] = id.split(":")
    const missed = this.#count - Number(count)
    if (run === this.#run && missed > 0 && missed <= this.#kept.length) {
      return this.#kept.slice(-missed)
    }
    const data = { settledChanged: true }
    return [{ id: this.latestId, timestamp: now, type: "session_states_changed", data }]
  }
}
