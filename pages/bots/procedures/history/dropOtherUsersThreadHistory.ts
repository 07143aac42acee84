import { backendOf, listStoredMeta, openDatabase } from "./threadHistoryDatabase.ts"

/** Threads that somebody else has read on this machine are none of this user's. */
export async function dropOtherUsersThreadHistory(userId: string): Promise<void> {
  const database = await openDatabase()
  if (!database) return
  try {
    const backend = backendOf(database)
    const { metas, unreadable } = await listStoredMeta(backend)
    const others = metas.flatMap((meta) => (meta.userId === userId ? [] : meta.key))
    const keys = [...others, ...unreadable]
    if (keys.length > 0) await backend.remove(keys)
  } finally {
    database.close()
  }
}
