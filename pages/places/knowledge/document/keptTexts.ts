import { z } from "zod"
import { endOf, openDatabase, resultOf } from "../../../base/stored/index.ts"
import type { KeptText } from "../../../service/text-drafts/index.ts"

const storeName = "texts"

const keptTextSchema = z.object({
  content: z.string(),
  versionId: z.string(),
  sent: z.array(z.string())
})

let opening: Promise<IDBDatabase> | undefined

const openStore = async (mode: IDBTransactionMode): Promise<IDBObjectStore> => {
  const database = await (opening ??= openDatabase("unsaved-knowledge", storeName))
  return database.transaction(storeName, mode).objectStore(storeName)
}

/** What an account has typed into documents and the service may not have, on this machine. */
export const keptTexts = {
  async read(accountId: string, path: string): Promise<KeptText | null> {
    const stored: unknown = await resultOf((await openStore("readonly")).get([accountId, path]))
    return keptTextSchema.safeParse(stored).data ?? null
  },

  async write(accountId: string, path: string, text: KeptText | null): Promise<void> {
    const store = await openStore("readwrite")
    if (text) store.put(text, [accountId, path])
    else store.delete([accountId, path])
    // A page that is about to end would not come to it by itself.
    store.transaction.commit()
    await endOf(store.transaction)
  },

  /** The paths of the documents. */
  async list(accountId: string): Promise<readonly string[]> {
    const own = IDBKeyRange.bound([accountId], [accountId, []])
    const keys = await resultOf((await openStore("readonly")).getAllKeys(own))
    return (keys as [string, string][]).map(([, path]) => path)
  }
}
