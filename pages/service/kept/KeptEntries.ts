import type { z } from "zod"
import { Listeners } from "#shared/helpers/values/Listeners.ts"
import { captureException } from "../../base/telemetry/index.ts"
import { keptDisk, type EntryKey, type KeptEntry, type StoredEntry } from "./KeptDisk.ts"
import { getWindowId, isWindowOpen } from "./openWindows.ts"

export interface KeptKind<Entry> {
  /** Of the collection. */
  readonly name: string
  readonly schema: z.ZodType<Entry>
  /** So many stay, those that were changed last. Null: all. */
  readonly limit: number | null
  /** Without: there is one. */
  readonly kindOf?: ((name: string) => string) | undefined
  /** So long an entry stays that nobody changes. Without: for ever. */
  readonly days?: number | undefined
}

/** Whose the entries are. Some belong to the organization, and to none of its workspaces. */
export type KeptPlace = readonly [person: string, organization: string, workspace: string]

/**
 * What one person has begun of one kind. Each window has entries of its own, and finds those of windows that are
 * gone: so none writes over another's words. Nothing of an earlier page is there until it is loaded.
 */
export class KeptEntries<Entry> {
  readonly #kind: KeptKind<Entry>
  readonly #place: KeptPlace
  /** By name, the one that was changed last at the end. */
  readonly #entries = new Map<string, KeptEntry>()
  /** By name: what was changed while the others were still read. */
  readonly #changedEarly = new Set<string>()
  readonly #listeners = new Listeners()
  #isLoaded = false
  readonly #loading: Promise<void>

  constructor(kind: KeptKind<Entry>, place: KeptPlace) {
    this.#kind = kind
    this.#place = place
    this.#loading = this.#load()
  }

  /** Hears when the entries are loaded, and when one has changed. */
  readonly subscribe = this.#listeners.subscribe

  readonly isLoaded = (): boolean => this.#isLoaded

  readonly whenLoaded = (): Promise<void> => this.#loading

  /** The same value until somebody writes another one. */
  read(name: string): Entry | undefined {
    const entry = this.#entries.get(name)
    // Whoever reads it goes on with it, and so nobody else may.
    if (entry?.left) keptDisk.write(entry)
    return entry?.value as Entry | undefined
  }

  /** All whose name begins like that, by the rest of it. The one that was changed last stands at the end. */
  find(beginning = ""): [string, Entry][] {
    return Array.from(this.#entries)
      .filter(([name]) => name.startsWith(beginning))
      .map(([name, { value }]) => [name.slice(beginning.length), value as Entry])
  }

  /** It is on its way to the disk at once. Never change the value afterwards, only write another one. */
  write(name: string, value: Entry): void {
    const entry = this.#entries.get(name) ?? this.#create(name)
    this.#entries.delete(name)
    this.#entries.set(name, entry)
    this.#change(name, entry, value)
    this.#forgetOldest()
  }

  forget(name: string): void {
    const entry = this.#entries.get(name)
    if (!entry && this.#isLoaded) return
    this.#entries.delete(name)
    this.#change(name, entry ?? this.#create(name), undefined)
  }

  /** Settles when all changes up to now are on the disk, or have no way there. */
  readonly settled = (): Promise<void> => keptDisk.settled()

  async #load(): Promise<void> {
    const [person] = this.#place
    const { name, days = Infinity } = this.#kind
    try {
      await keptDisk.settled()
      const stored = await keptDisk.read(
        [...this.#place, name],
        // Older versions kept it for the person, whatever the organization.
        [person, "", "", name]
      )
      const isOpen = await isWindowOpen()
      const found = stored
        .filter(({ key }) => isOwn(key) || !isOpen(key[5]))
        .toSorted((a, b) => a.changedAt - b.changedAt)
      const oldest = Date.now() - days * dayMs
      const tooMany = new Set(this.#findTooMany(found, ({ key }) => key[4]))
      const isToGo = (entry: StoredEntry) => tooMany.has(entry) || entry.changedAt < oldest
      for (const entry of found.filter(isToGo)) this.#drop(entry)
      this.#takeIn(found.filter((entry) => !isToGo(entry)))
    } catch (error) {
      // Where a page has no storage it can still be written in.
      captureException(error)
    }
    this.#isLoaded = true
    this.#forgetOldest()
    this.#listeners.tell()
  }

  /** The oldest first. Of two with one name the other waits for the next time, when this one may be done. */
  #takeIn(found: readonly StoredEntry[]): void {
    const early = [...this.#entries]
    this.#entries.clear()
    for (const stored of found) {
      const { key, value } = stored
      const name = key[4]
      const { data } = this.#kind.schema.safeParse(value)
      const known = this.#entries.get(name)
      // Without data, another version of the app has written it.
      if (data === undefined || (known && !known.left)) continue
      if (this.#changedEarly.has(name)) {
        // Forgotten before it was read.
        if (!early.some(([changed]) => changed === name)) this.#drop(stored)
        continue
      }
      this.#entries.delete(name)
      this.#entries.set(name, this.#create(name, { ...stored, value: data }))
    }
    for (const [name, entry] of early) this.#entries.set(name, entry)
  }

  #create(name: string, stored?: StoredEntry): KeptEntry {
    const isLeft = stored !== undefined && !isOwn(stored.key)
    const key: EntryKey = [...this.#place, this.#kind.name, name, getWindowId()]
    return {
      key,
      id: JSON.stringify(key),
      value: stored?.value,
      changedAt: stored?.changedAt ?? 0,
      mayGo: this.#kind.limit !== null,
      files: stored && !isLeft ? stored.files : new Map(),
      left: isLeft ? stored : null,
      restsUntil: 0
    }
  }

  #change(name: string, entry: KeptEntry, value: Entry | undefined): void {
    if (!this.#isLoaded) this.#changedEarly.add(name)
    entry.value = value
    entry.changedAt = lastChange = Math.max(Date.now(), lastChange + 1)
    if (value === undefined) entry.restsUntil = 0
    keptDisk.write(entry)
    this.#listeners.tell()
  }

  /** Takes it from the disk, whichever window has left it there. */
  #drop({ key, files }: StoredEntry): void {
    keptDisk.write({ ...this.#create(key[4]), key, id: JSON.stringify(key), files })
  }

  #forgetOldest(): void {
    if (!this.#isLoaded) return
    const names = [...this.#entries.keys()]
    for (const name of this.#findTooMany(names, (own) => own)) this.forget(name)
  }

  /** Of each kind all but the last ones. */
  #findTooMany<Item>(items: readonly Item[], nameOf: (item: Item) => string): readonly Item[] {
    const { limit, kindOf = () => "" } = this.#kind
    if (limit === null || items.length <= limit) return []
    const kinds = Map.groupBy(items, (item) => kindOf(nameOf(item)))
    return Array.from(kinds.values(), (kind) => kind.slice(0, -limit)).flat()
  }
}

const dayMs = 24 * 60 * 60 * 1000

/** No two changes have the same time, or nobody could tell which was the last. */
let lastChange = 0

const isOwn = (key: EntryKey): boolean => key[5] === getWindowId()
