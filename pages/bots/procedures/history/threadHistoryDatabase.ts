/*
 * Opens the database of saved threads and keeps its two stores in step: one holds short records
 * about the copies, the other the copies themselves. Listing reads the first store alone, and
 * `pruneStore` decides from that list what to remove from both. Whoever opens a database has to
 * close it.
 */
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { endOf, openDatabase as openStores, resultOf } from "../../../base/stored/index.ts"
import { ACCOUNT_COPIES } from "../../../service/account-change/index.ts"
import { evictions, readMeta, type ThreadHistoryMeta } from "./threadHistoryMeta.ts"

export const META_STORE = "meta"
export const HISTORY_STORE = "history"

/** Null where the page may not store anything. `onClose` is called when the database is taken away. */
export async function openDatabase(onClose: () => void = () => {}): Promise<IDBDatabase | null> {
  try {
    const database = await openStores(ACCOUNT_COPIES.botThreads, (created) => {
      // Here the key is part of the record; in the history store it isn't, so each put there has
      // to pass the same key along.
      created.createObjectStore(META_STORE, { keyPath: "key" })
      created.createObjectStore(HISTORY_STORE)
    })
    // An open connection would block another one that wants to upgrade or delete the database.
    // Closing it ourselves fires no "close" event, hence the direct call of `onClose`.
    database.addEventListener("versionchange", () => {
      database.close()
      onClose()
    })
    database.addEventListener("close", onClose)
    return database
  } catch {
    return null
  }
}

export interface HistoryBackend {
  readonly listMeta: () => Promise<readonly unknown[]>
  readonly remove: (keys: readonly string[]) => Promise<void>
}

export const backendOf = (database: IDBDatabase): HistoryBackend => ({
  listMeta: () => resultOf(database.transaction(META_STORE).objectStore(META_STORE).getAll()),
  // One transaction over both stores, so a record and its copy go together or not at all. Deleting
  // a key that isn't there is no error.
  async remove(keys) {
    const transaction = database.transaction([META_STORE, HISTORY_STORE], "readwrite")
    for (const key of keys) {
      transaction.objectStore(META_STORE).delete(key)
      transaction.objectStore(HISTORY_STORE).delete(key)
    }
    await endOf(transaction)
  }
})

/** What can be read, and the keys of what can't. */
export async function listStoredMeta(backend: Pick<HistoryBackend, "listMeta">): Promise<{
  readonly metas: readonly ThreadHistoryMeta[]
  readonly unreadable: readonly string[]
}> {
  const metas: ThreadHistoryMeta[] = []
  const unreadable: string[] = []
  for (const value of await backend.listMeta()) {
    const meta = readMeta(value)
    // A value without a text as its key is in neither list, as `remove` couldn't name it.
    if (meta) metas.push(meta)
    else if (isRecord(value) && typeof value["key"] === "string") unreadable.push(value["key"])
  }
  return { metas, unreadable }
}

export async function pruneStore(
  backend: HistoryBackend,
  userId: string,
  now: number
): Promise<{
  readonly kept: readonly ThreadHistoryMeta[]
  readonly evicted: readonly string[]
}> {
  const { metas, unreadable } = await listStoredMeta(backend)
  // The keys from `evictions` and the unreadable ones can't overlap, since each value is put in
  // one list at most.
  const evicted = [...evictions(metas, userId, now), ...unreadable]
  // With nothing to remove, no write transaction is opened.
  if (evicted.length > 0) await backend.remove(evicted)
  const gone = new Set(evicted)
  return { kept: metas.filter(({ key }) => !gone.has(key)), evicted }
}
