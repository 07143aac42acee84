/*
 * Offers the members of `KeptEntries` on a plain Map, which lives no longer than the returned
 * object, so that a caller can use either without telling them apart.
 */
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import type { KeptEntries } from "./KeptEntries.ts"

/** What a collection can do. */
export type Entries<Entry> = {
  readonly [Name in keyof KeptEntries<Entry>]: KeptEntries<Entry>[Name]
}

/** Entries of which nothing may stay on the disk, as for temporary chats. */
export function keepInMemory<Entry>(): Entries<Entry> {
  const entries = new Map<string, Entry>()
  const listeners = new Listeners()
  const change = (name: string, value?: Entry): void => {
    // Deleting first moves a rewritten name to the end: after writes to a, b and a, `find` gives
    // b, a.
    entries.delete(name)
    if (value !== undefined) entries.set(name, value)
    listeners.tell()
  }
  return {
    subscribe: listeners.subscribe,
    isLoaded: () => true,
    whenLoaded: async () => {},
    read: (name) => entries.get(name),
    find: (beginning = "") =>
      Array.from(entries)
        .filter(([name]) => name.startsWith(beginning))
        .map(([name, value]) => [name.slice(beginning.length), value]),
    write: change,
    forget: (name) => change(name),
    settled: async () => {}
  }
}
