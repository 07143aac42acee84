import { endOf, openDatabase, resultOf } from "../../base/stored/index.ts"
import { captureException } from "../../base/telemetry/index.ts"
import { PageStore } from "../account-change/index.ts"
import { putFilesBack, takeFilesOut } from "./entryFiles.ts"
import { isQuotaExceededError } from "./isQuotaExceededError.ts"
import { forgetLastWrites, leaveLastWrite, readLastWrites } from "./lastWrites.ts"
import { getWindowId } from "./openWindows.ts"

/** Person, organization, workspace, collection, name and window. */
export type EntryKey = [string, string, string, string, string, string]

export interface StoredEntry {
  readonly key: EntryKey
  readonly value: unknown
  /** In milliseconds since 1970. */
  readonly changedAt: number
  /** With their ids on the disk. */
  readonly files: ReadonlyMap<Blob, string>
}

/** What shall lie under a key. The disk follows it. */
export interface KeptEntry {
  readonly key: EntryKey
  /** The key as JSON. */
  readonly id: string
  /** Undefined: nothing. It is written a moment later, so it is never changed in place. */
  value: unknown
  changedAt: number
  /** When it is old it makes room for others on a full disk. */
  readonly mayGo: boolean
  /** Those that are on the disk. */
  files: ReadonlyMap<Blob, string>
  /** Where a window that is gone has left it. There it lies until this window has written it as its own. */
  left: StoredEntry | null
  /** As `performance.now()` counts: after a large entry the page has time for other things. */
  restsUntil: number
}

export interface EntryRecord {
  readonly value: unknown
  readonly changedAt: number
  readonly fileIds: readonly string[]
  /** Whose it is. What never goes has none, and so it is not in the index by age. */
  readonly mayGoOf?: string
}

/** Large entries take no more than one part in so many of the page's time. */
const restFactor = 10

/** On a full disk somebody may make room without typing on. */
const nextTryMs = 10_000

/** "thinned": the oldest drafts had to go, just now. "full": what was changed last is on no disk. */
export const diskState = new PageStore<"has room" | "thinned" | "full">("has room", {
  outlivesAccount: true
})

/**
 * The database of all that people have begun. A change is on its way at once, and what changes in the same moment
 * is written together: words that move from one entry to another are never in both, and never in neither.
 */
class KeptDisk {
  /** By id. */
  readonly #unwritten = new Map<string, KeptEntry>()
  /** Sent to the disk, which has not said yet that it has them. */
  readonly #onTheirWay = new Set<KeptEntry>()
  #opening: Promise<IDBDatabase> | null = null
  /** Once it is open: a page that ends has no time to wait for anything. */
  #database: IDBDatabase | null = null
  #writing: Promise<void> | null = null
  #nextTry: ReturnType<typeof setTimeout> | undefined
  #isAwaited = false
  #isPageEnding = false
  #endRest = (): void => {}
  /** By id: what had to make room, and its files with it. */
  readonly #gone = new Set<string>()

  /** All whose keys begin in one of these ways. */
  async read(...beginnings: readonly (readonly string[])[]): Promise<readonly StoredEntry[]> {
    const database = await this.#open()
    await takeUpLastWrites(database)
    const transaction = database.transaction(["entries", "files"])
    const stored = transaction.objectStore("files")
    const found = beginnings.map((beginning) =>
      readRecords(transaction.objectStore("entries"), below(beginning))
    )
    return Promise.all(
      (await Promise.all(found)).flat().map(async ([key, { value, changedAt, fileIds }]) => {
        if (fileIds.length === 0) return { key, value, changedAt, files: new Map() }
        const own = await Promise.all(
          fileIds.map(async (id) => [await resultOf<Blob>(stored.get(id)), id] as const)
        )
        const files = new Map(own)
        return { key, value: putFilesBack(value, files), changedAt, files }
      })
    )
  }

  /** Writes the entry as it is in a moment. */
  write(entry: KeptEntry): void {
    this.#queue(entry, this.#unwritten.get(entry.id))
    if (this.#isPageEnding) queueMicrotask(() => this.#writeLast())
    else {
      this.#endRest()
      this.#writing ??= this.#writeAll()
    }
  }

  /** Settles when all that was changed is on the disk, or has no way there. */
  async settled(): Promise<void> {
    this.#isAwaited = this.#writing !== null
    this.#endRest()
    await this.#writing
  }

  async #writeAll(): Promise<void> {
    let goesOn = true
    while (goesOn && this.#unwritten.size > 0) {
      await scheduler.yield()
      await this.#rest()
      goesOn = await this.#writeNow()
    }
    this.#isAwaited = false
    this.#writing = null
  }

  /** Until one of the changed entries may be written. The others go with it. */
  async #rest(): Promise<void> {
    while (!this.#isAwaited) {
      const end = Math.min(...Array.from(this.#unwritten.values(), ({ restsUntil }) => restsUntil))
      const restMs = end - performance.now()
      if (restMs <= 0) return
      const { promise, resolve } = Promise.withResolvers<void>()
      const timer = setTimeout(resolve, restMs)
      this.#endRest = resolve
      await promise
      clearTimeout(timer)
    }
  }

  /** Of two for one key the newer one stays, and takes over what the older one has on the disk. */
  #queue(newer: KeptEntry, older: KeptEntry | undefined): void {
    if (older && older !== newer) {
      newer.files = older.files
      newer.left ??= older.left
    }
    this.#unwritten.set(newer.id, newer)
  }

  /** False when what is left has to wait for the next change. */
  async #writeNow(): Promise<boolean> {
    const entries = [...this.#unwritten.values()]
    if (entries.length === 0) return true
    this.#unwritten.clear()
    const left = await this.#put(entries).then(
      () => [],
      () => this.#putEachAlone(entries)
    )
    if (left.length === 0) {
      diskState.set("has room")
      return true
    }
    for (const entry of left) this.#queue(this.#unwritten.get(entry.id) ?? entry, entry)
    // Old words make room for new ones, but would all go for a single file.
    const hasRoom = left.some(isOfWords) && (await this.#makeRoom(left).catch(() => false))
    diskState.set(hasRoom ? "thinned" : "full")
    clearTimeout(this.#nextTry)
    if (!hasRoom) {
      this.#nextTry = setTimeout(() => void (this.#writing ??= this.#writeAll()), nextTryMs)
    }
    return hasRoom
  }

  async #put(changed: readonly KeptEntry[]): Promise<void> {
    const transaction = this.#beginWriting() ?? beginWriting(await this.#openAgain())
    const entries = transaction.objectStore("entries")
    const files = transaction.objectStore("files")
    const remove = ({ key, files: own }: StoredEntry): void => {
      entries.delete(key)
      for (const id of own.values()) files.delete(id)
    }
    for (const entry of changed) this.#onTheirWay.add(entry)
    const written = changed.map((entry) => {
      const begun = performance.now()
      const { key } = entry
      if (this.#gone.delete(entry.id)) entry.files = new Map()
      const known = entry.files
      const { value, files: own } = takeFilesOut(entry.value, known)
      for (const [file, id] of own) if (!known.has(file)) files.put(file, id)
      for (const [file, id] of known) if (!own.has(file)) files.delete(id)
      const record = toRecord(entry, value, [...own.values()])
      if (record) entries.put(record, key)
      else entries.delete(key)
      entry.restsUntil = performance.now() + restFactor * (performance.now() - begun)
      return { entry, own, left: entry.left }
    })
    for (const { left } of written) {
      if (!left) continue
      // Its window may only have been loading anew, and have gone on with it.
      const request: IDBRequest<EntryRecord | undefined> = entries.get(left.key)
      request.addEventListener("success", () => {
        if (request.result?.changedAt === left.changedAt) remove(left)
      })
    }
    // A page that is about to end would not come to it by itself.
    if (written.every(({ left }) => !left)) transaction.commit()
    await endOf(transaction).finally(() => {
      for (const entry of changed) this.#onTheirWay.delete(entry)
    })
    for (const { entry, own } of written) {
      entry.files = own
      entry.left = null
    }
  }

  /** One that can't be written holds no other one back. Gives those that have no room. */
  async #putEachAlone(entries: readonly KeptEntry[]): Promise<KeptEntry[]> {
    const left: KeptEntry[] = []
    const put = async (entry: KeptEntry): Promise<void> => {
      try {
        await this.#put([entry])
      } catch (error) {
        if (isQuotaExceededError(error)) left.push(entry)
        else captureException(error)
      }
    }
    const gone = entries.filter(({ value }) => value === undefined)
    for (const entry of entries) if (entry.value !== undefined) await put(entry)
    // Words that have moved stay where they were until they have arrived.
    if (left.length > 0) return [...left, ...gone]
    for (const entry of gone) await put(entry)
    return left
  }

  /** Lets go of the older half of what may go, of one person. False when there is nothing. */
  async #makeRoom([first]: readonly KeptEntry[]): Promise<boolean> {
    const transaction = beginWriting(await this.#open())
    const entries = transaction.objectStore("entries")
    const keys = await resultOf(entries.index("age").getAllKeys(below([first!.key[0]])))
    const others = keys.filter((key) => !this.#unwritten.has(JSON.stringify(key)))
    for (const key of others.slice(0, Math.ceil(others.length / 2))) {
      const { fileIds } = await resultOf<EntryRecord>(entries.get(key))
      for (const id of fileIds) transaction.objectStore("files").delete(id)
      entries.delete(key)
      this.#gone.add(JSON.stringify(key))
    }
    await endOf(transaction)
    return others.length > 0
  }

  #open(): Promise<IDBDatabase> {
    this.#opening ??= this.#openAnew().catch((error: unknown) => {
      this.#opening = null
      throw error
    })
    return this.#opening
  }

  /** Null when none is open. After a write that failed the browser closes it, and says so only later. */
  #beginWriting(): IDBTransaction | null {
    try {
      return this.#database && beginWriting(this.#database)
    } catch {
      return null
    }
  }

  #openAgain(): Promise<IDBDatabase> {
    if (this.#database) this.#forget(this.#database)
    return this.#open()
  }

  #forget(database: IDBDatabase): void {
    if (this.#database !== database) return
    this.#opening = null
    this.#database = null
  }

  async #openAnew(): Promise<IDBDatabase> {
    const database = await openDatabase("kept", (created) => {
      created.createObjectStore("entries").createIndex("age", ["mayGoOf", "changedAt"])
      created.createObjectStore("files")
    })
    const taken = database.transaction("entries").objectStore("entries").get(tookOverKey)
    if (!(await resultOf(taken))) await takeOverOnce(database)
    database.addEventListener("close", () => this.#forget(database))
    // The same functions count once, however often the database opens.
    addEventListener("pagehide", this.#endPage)
    addEventListener("pageshow", this.#showPage)
    this.#database = database
    return database
  }

  readonly #endPage = (): void => {
    this.#isPageEnding = true
    this.#writeLast()
  }

  #writeLast(): void {
    void this.#writeNow()
    for (const entry of this.#onTheirWay) {
      const { key, changedAt, files: known } = entry
      const { value, files } = takeFilesOut(entry.value, known)
      // A new file has no other way than the database.
      if (![...files.keys()].every((file) => known.has(file))) continue
      leaveLastWrite({ key, changedAt, record: toRecord(entry, value, [...files.values()]) })
    }
  }

  /** The page lives on, and has its writes itself. */
  readonly #showPage = (): void => {
    this.#isPageEnding = false
    forgetLastWrites(readLastWrites().filter(({ key }) => key[5] === getWindowId()))
  }
}

/** Null when nothing is to lie there. */
const toRecord = (
  { key, changedAt, mayGo }: KeptEntry,
  value: unknown,
  fileIds: readonly string[]
): EntryRecord | null =>
  value === undefined ? null : { value, changedAt, fileIds, ...(mayGo && { mayGoOf: key[0] }) }

/** Writes what earlier pages could not be sure of. */
async function takeUpLastWrites(database: IDBDatabase): Promise<void> {
  const writes = readLastWrites()
  if (writes.length === 0) return
  const transaction = beginWriting(database)
  const entries = transaction.objectStore("entries")
  for (const { key, record, changedAt } of writes) {
    const request: IDBRequest<EntryRecord | undefined> = entries.get(key)
    request.addEventListener("success", () => {
      if (request.result && request.result.changedAt >= changedAt) return
      if (record) entries.put(record, key)
      else entries.delete(key)
    })
  }
  await endOf(transaction)
  forgetLastWrites(writes)
}

export const keptDisk = new KeptDisk()

/** Says that nothing is left of earlier versions. */
const tookOverKey = "took over"

/** Several windows may begin at the same moment. */
const takeOverOnce = (database: IDBDatabase): Promise<void> =>
  navigator.locks.request(tookOverKey, async () => {
    const taken = database.transaction("entries").objectStore("entries").get(tookOverKey)
    if (await resultOf(taken)) return
    const { takeOverFormer } = await import("./takeOverFormer.ts")
    await takeOverFormer(database, tookOverKey)
  })

const beginWriting = (database: IDBDatabase): IDBTransaction =>
  database.transaction(["entries", "files"], "readwrite")

const isOfWords = ({ value }: KeptEntry): boolean =>
  value !== undefined && takeFilesOut(value, new Map()).files.size === 0

/** Everything whose key begins like that. */
const below = (beginning: readonly string[]): IDBKeyRange =>
  IDBKeyRange.bound(beginning, [...beginning, []])

async function readRecords(
  entries: IDBObjectStore,
  range: IDBKeyRange
): Promise<(readonly [EntryKey, EntryRecord])[]> {
  const [keys, records] = await Promise.all([
    resultOf(entries.getAllKeys(range)),
    resultOf<EntryRecord[]>(entries.getAll(range))
  ])
  return records.map((record, index) => [keys[index] as EntryKey, record])
}
