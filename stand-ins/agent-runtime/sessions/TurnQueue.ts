import { randomUUID } from "node:crypto"
import type {
  AppServerQueueEntry,
  AppServerQueueItem
} from "#shared/desktop/agent-runtime/content.ts"
import type { Channel } from "../connection/Channel.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import type { LiveSession } from "./LiveSession.ts"
import { messageFromQueue } from "./userInput.ts"

/** The messages that wait for their turn. */
export class TurnQueue {
  readonly #session: LiveSession
  /** Who changes which message just now: it doesn't begin meanwhile. */
  readonly #edits = new Map<string, { readonly editId: string; readonly channel: Channel }>()
  /** So that a request that comes again finds its work done. */
  readonly #removed = new Set<string>()

  constructor(session: LiveSession) {
    this.#session = session
  }

  add(entries: readonly AppServerQueueEntry[]): AppServerQueueItem {
    const item = { id: randomUUID(), entries: [...entries] }
    const { paused, items } = this.#session.details.turnQueue
    this.#write(paused, [...items, item])
    return item
  }

  replace(id: string, entries: readonly AppServerQueueEntry[], editId?: string): void {
    if (editId !== undefined && this.#edits.get(id)?.editId !== editId) {
      throw new RequestFailed("conflict", "This change has ended")
    }
    this.#find(id, editId)
    this.#edits.delete(id)
    const { paused, items } = this.#session.details.turnQueue
    this.#write(
      paused,
      items.map((item) => (item.id === id ? { id, entries: [...entries] } : item))
    )
    this.#session.goOn()
  }

  remove(id: string): void {
    if (!this.#removed.has(id)) this.take(id)
    this.#removed.add(id)
  }

  /** Takes a message out, for somebody who does something else with it. */
  take(id: string): AppServerQueueItem {
    const item = this.#find(id)
    const { paused, items } = this.#session.details.turnQueue
    const rest = items.filter((other) => other !== item)
    this.#write(paused && rest.length > 0, rest)
    return item
  }

  resume(): void {
    this.#write(false, this.#session.details.turnQueue.items)
    this.#session.goOn()
  }

  startEdit(id: string, editId: string, channel: Channel): AppServerQueueItem {
    const item = this.#find(id, editId)
    this.#edits.set(id, { editId, channel })
    return item
  }

  cancelEdit(id: string, editId: string): void {
    if (this.#edits.get(id)?.editId !== editId) return
    this.#edits.delete(id)
    this.#session.goOn()
  }

  /** Ends the edits of a connection that is gone. */
  releaseEdits(channel: Channel): void {
    for (const [id, edit] of this.#edits)
      if (edit.channel === channel) this.cancelEdit(id, edit.editId)
  }

  /** Begins the turn of the first message, unless somebody holds it back. */
  beginNext(): boolean {
    const { paused, items } = this.#session.details.turnQueue
    const [item] = items
    if (!item || paused || this.#edits.has(item.id)) return false
    this.#session.runtime.database.atOnce(() => {
      this.#write(false, items.slice(1))
      const input = item.entries.findLast(({ role }) => role === "user") ?? item.entries.at(-1)
      if (!input) return
      const message = messageFromQueue(input, this.#session.record.id)
      this.#session.beginTurn(message, { queueItemId: item.id })
    })
    return true
  }

  /** An edit keeps a message for itself; without one, nobody may be changing it. */
  #find(id: string, editId?: string): AppServerQueueItem {
    const item = this.#session.details.turnQueue.items.find((other) => other.id === id)
    if (!item) throw new RequestFailed("conflict", "This message no longer waits")
    const edit = this.#edits.get(id)
    if (edit && edit.editId !== editId) {
      throw new RequestFailed("conflict", "This message is being changed elsewhere")
    }
    return item
  }

  #write(paused: boolean, items: readonly AppServerQueueItem[]): void {
    this.#session.change({}, { turnQueue: { paused, items: [...items] } })
  }
}
