import type { AppServerHistoryEntry } from "#shared/desktop/agent-runtime/entries.ts"
import type {
  AppServerStateChanges,
  AppServerTurn
} from "#shared/desktop/agent-runtime/sessions.ts"
import type { Channel } from "../connection/Channel.ts"

/** Numbers are set aside in such steps, so that few of them cost a write. */
const RESERVED_AT_ONCE = 1000

export interface SessionEventsOptions {
  readonly sessionId: () => string
  /** Who follows the session. */
  readonly channels: () => Iterable<Channel>
  /** No event of another process has had this number or a higher one. */
  readonly nextEventId: number
  readonly reserve: (eventId: number, nextEventId: number) => void
}

/**
 * Tells those who follow a session what has changed in it, numbered without a gap. What changes in one
 * go is told at once, after the answers of that moment.
 */
export class SessionEvents {
  readonly #options: SessionEventsOptions
  #eventId: number
  #reserved: number
  #changes: AppServerStateChanges = {}
  readonly #entries = new Map<string, AppServerHistoryEntry>()
  readonly #turns = new Map<string, AppServerTurn>()
  readonly #texts = new Map<string, { offset: number; text: string; path: string }>()
  #timer: NodeJS.Immediate | undefined

  constructor(options: SessionEventsOptions) {
    this.#options = options
    this.#eventId = options.nextEventId - 1
    this.#reserved = options.nextEventId
  }

  change(changes: AppServerStateChanges): void {
    this.#changes = { ...this.#changes, ...changes }
    this.#soon()
  }

  putEntry(entry: AppServerHistoryEntry): void {
    this.#entries.set(entry.id, entry)
    this.#texts.delete(entry.id)
    this.#soon()
  }

  putTurn(turn: AppServerTurn): void {
    this.#turns.set(turn.id, turn)
    this.#soon()
  }

  /** An entry's text has grown to what `entry` holds. */
  append(entry: AppServerHistoryEntry, path: string, offset: number, text: string): void {
    const waiting = this.#texts.get(entry.id)
    if (this.#entries.has(entry.id)) this.#entries.set(entry.id, entry)
    else if (waiting) waiting.text += text
    else this.#texts.set(entry.id, { path, offset, text })
    this.#soon()
  }

  /** What is told so far has to be read anew. */
  replace(sessionId: string): void {
    this.#forget()
    const eventId = this.#next()
    for (const channel of this.#options.channels()) {
      channel.notify("session/state/replaced", { sessionId, eventId })
    }
  }

  /** Tells all that waits, and gives the number of the last change told. */
  flush(): number {
    const sessionId = this.#options.sessionId()
    const entries = [...this.#entries.values()]
    const turns = [...this.#turns.values()]
    const changes = this.#changes
    const texts = [...this.#texts]
    this.#forget()
    if (entries.length > 0 || turns.length > 0 || Object.keys(changes).length > 0) {
      const eventId = this.#next()
      for (const channel of this.#options.channels()) {
        channel.notify("session/state/updated", { sessionId, eventId, changes, entries, turns })
      }
    }
    for (const [entryId, text] of texts) {
      const eventId = this.#next()
      for (const channel of this.#options.channels()) {
        channel.notify("session/entry/appended", { sessionId, eventId, entryId, ...text })
      }
    }
    return this.#eventId
  }

  #soon(): void {
    this.#timer ??= setImmediate(() => this.flush())
  }

  #forget(): void {
    clearImmediate(this.#timer)
    this.#timer = undefined
    this.#changes = {}
    this.#entries.clear()
    this.#turns.clear()
    this.#texts.clear()
  }

  #next(): number {
    this.#eventId++
    if (this.#eventId >= this.#reserved) {
      this.#reserved = this.#eventId + RESERVED_AT_ONCE
      this.#options.reserve(this.#eventId, this.#reserved)
    }
    return this.#eventId
  }
}
