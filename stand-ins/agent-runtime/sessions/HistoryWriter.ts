import { randomUUID } from "node:crypto"
import type {
  AppServerHistoryEntry,
  HistoryEntryOf
} from "#shared/desktop/agent-runtime/entries.ts"
import type { AppServerTurn } from "#shared/desktop/agent-runtime/sessions.ts"
import type { SessionHistory } from "../store/SessionHistory.ts"
import type { SessionEvents } from "./SessionEvents.ts"

/** What the writer fills in by itself. */
type OwnFields = "id" | "createdAt" | "updatedAt" | "generationStatus"
export type NewEntry<Type extends AppServerHistoryEntry["type"]> = Omit<
  HistoryEntryOf<Type>,
  OwnFields
> &
  Partial<Pick<HistoryEntryOf<Type>, OwnFields>>

/** Keeps what happens in a session, and tells it to those who follow. */
export class HistoryWriter {
  readonly #history: SessionHistory
  readonly #events: SessionEvents
  /** Entries that still change, with the length of the text that is stored. */
  readonly #open = new Map<string, { entry: AppServerHistoryEntry; storedLength: number }>()
  #lastTime: number

  constructor(history: SessionHistory, events: SessionEvents, lastTime: number) {
    this.#history = history
    this.#events = events
    this.#lastTime = lastTime
  }

  /** Never runs back, whatever the clock does. */
  now(): number {
    return (this.#lastTime = Math.max(Date.now(), this.#lastTime))
  }

  /** Later than all that was written. Windows of the history begin only at such a time. */
  later(): number {
    return (this.#lastTime = Math.max(Date.now(), this.#lastTime + 1))
  }

  add<Type extends AppServerHistoryEntry["type"]>(fields: NewEntry<Type>): HistoryEntryOf<Type> {
    const createdAt = fields.createdAt ?? this.now()
    const entry = {
      id: randomUUID(),
      createdAt,
      updatedAt: createdAt,
      generationStatus: "completed",
      ...fields
    } as unknown as HistoryEntryOf<Type>
    this.put(entry)
    return entry
  }

  put(entry: AppServerHistoryEntry): void {
    if (entry.generationStatus === "completed") this.#open.delete(entry.id)
    else this.#open.set(entry.id, { entry, storedLength: 0 })
    this.#history.put(entry)
    this.#events.putEntry(entry)
  }

  /** Entries are never changed in place: an answer may still hold the old one. */
  update<Entry extends AppServerHistoryEntry>(entry: Entry, changes: Partial<Entry>): Entry {
    const updated = { ...entry, ...changes, updatedAt: this.now() }
    this.put(updated)
    return updated
  }

  /**
   * Puts a text that has grown into an open entry. It is stored each time it has grown by a quarter:
   * a kill costs little of it, and a long text few writes.
   */
  grow(entry: AppServerHistoryEntry, path: string, length: number, piece: string): void {
    const stored = this.#open.get(entry.id)?.storedLength ?? 0
    const isDue = length + piece.length > stored * 1.25
    this.#open.set(entry.id, { entry, storedLength: isDue ? length + piece.length : stored })
    if (isDue) this.#history.put(entry)
    this.#events.append(entry, path, length, piece)
  }

  /** As it stands now, also when only a part of it is stored. */
  current(entry: AppServerHistoryEntry): AppServerHistoryEntry {
    return this.#open.get(entry.id)?.entry ?? entry
  }

  openEntries(): readonly AppServerHistoryEntry[] {
    return [...this.#open.values()].map(({ entry }) => entry)
  }

  putTurn(turn: AppServerTurn): void {
    this.#history.putTurn(turn)
    this.#events.putTurn(turn)
  }
}
