import { endOf, resultOf } from "../../../base/stored/index.ts"
import type { Account } from "../../../service/kept/index.ts"
import {
  backendOf,
  HISTORY_STORE,
  listStoredMeta,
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

export const threadHistoryPlace = (
  { user, organization, workspace }: Account,
  botId: string,
  threadId: string
): ThreadHistoryPlace => ({
  account: JSON.stringify([user.id, organization.id, workspace.id]),
  userId: user.id,
  botId,
  threadId,
  speaker: "bot"
})

const keyOf = ({ account, botId, threadId, speaker }: ThreadHistoryPlace): string =>
  JSON.stringify([account, botId, threadId, speaker])

type HistoryOfBot = Pick<ThreadHistoryPlace, "account" | "botId">

/** Whose copies have gone: a page that still shows them mustn't save them again. */
const forgotten = new Set<string>()
const botKeyOf = ({ account, botId }: HistoryOfBot): string => JSON.stringify([account, botId])

/** Undefined for a thread that was never kept, and where a page may store nothing. */
export function readThreadHistory(place: ThreadHistoryPlace): Promise<unknown> {
  // Whoever opens a thread now has a bot that is there.
  forgotten.delete(botKeyOf(place))
  return withDatabase(undefined, (database) =>
    resultOf(
      database
        .transaction(HISTORY_STORE)
        .objectStore(HISTORY_STORE)
        .get(keyOf(place)) as IDBRequest<unknown>
    )
  )
}

/** Also makes room: old and large copies go first. */
export const saveThreadHistory = (place: ThreadHistoryPlace, record: string): Promise<void> =>
  withDatabase(undefined, async (database) => {
    if (forgotten.has(botKeyOf(place))) return
    const key = keyOf(place)
    const savedAt = Date.now()
    const transaction = database.transaction([META_STORE, HISTORY_STORE], "readwrite")
    const meta: ThreadHistoryMeta = { ...place, key, savedAt, size: record.length }
    transaction.objectStore(META_STORE).put(meta)
    transaction.objectStore(HISTORY_STORE).put(record, key)
    await endOf(transaction)
    await pruneStore(backendOf(database), place.userId, savedAt)
  })

/** All of one bot's. */
export function forgetThreadHistory(bot: HistoryOfBot): Promise<void> {
  forgotten.add(botKeyOf(bot))
  return withDatabase(undefined, async (database) => {
    const backend = backendOf(database)
    const { metas } = await listStoredMeta(backend)
    const keys = metas.flatMap((meta) => (botKeyOf(meta) === botKeyOf(bot) ? [meta.key] : []))
    if (keys.length > 0) await backend.remove(keys)
  })
}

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
