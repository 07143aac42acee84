import { endOf, resultOf } from "../../../base/stored/index.ts"
import {
  backendOf,
  HISTORY_STORE,
  META_STORE,
  openDatabase,
  pruneStore
} from "./threadHistoryDatabase.ts"
import type { ThreadHistoryMeta } from "./threadHistoryMeta.ts"

/** Whose thread it is. */
export type ThreadHistoryPlace = Pick<
  ThreadHistoryMeta,
  "account" | "userId" | "botId" | "threadId" | "speaker"
>

const keyOf = ({ account, botId, threadId, speaker }: ThreadHistoryPlace): string =>
  JSON.stringify([account, botId, threadId, speaker])

/** Undefined for a thread that was never kept, and where a page may store nothing. */
export const readThreadHistory = (place: ThreadHistoryPlace): Promise<unknown> =>
  withDatabase(undefined, (database) =>
    resultOf(
      database
        .transaction(HISTORY_STORE)
        .objectStore(HISTORY_STORE)
        .get(keyOf(place)) as IDBRequest<unknown>
    )
  )

/** Also makes room: old and large copies go first. */
export const saveThreadHistory = (place: ThreadHistoryPlace, record: string): Promise<void> =>
  withDatabase(undefined, async (database) => {
    const key = keyOf(place)
    const savedAt = Date.now()
    const transaction = database.transaction([META_STORE, HISTORY_STORE], "readwrite")
    const meta: ThreadHistoryMeta = { ...place, key, savedAt, size: record.length }
    transaction.objectStore(META_STORE).put(meta)
    transaction.objectStore(HISTORY_STORE).put(record, key)
    await endOf(transaction)
    await pruneStore(backendOf(database), place.userId, savedAt)
  })

async function withDatabase<Result>(
  without: Result,
  use: (database: IDBDatabase) => Promise<Result>
): Promise<Result> {
  const database = await openDatabase()
  if (!database) return without
  try {
    return await use(database)
  } finally {
    database.close()
  }
}
