import { z } from "zod"
import { endOf, openDatabase } from "../../base/stored/index.ts"
import type { KeptText } from "./TextDraft.ts"

const storeName = "texts"

const keptTextSchema = z.object({
  content: z.string(),
  versionId: z.string(),
  sent: z.array(z.string())
})

export const readKeptText = (stored: unknown): KeptText | null =>
  keptTextSchema.safeParse(stored).data ?? null

/** What was typed into documents of one kind and the service may not have, on this machine. */
export class KeptTexts {
  readonly #databaseName: string
  #opening: Promise<IDBDatabase> | undefined

  constructor(databaseName: string) {
    this.#databaseName = databaseName
  }

  async open(mode: IDBTransactionMode): Promise<IDBObjectStore> {
    const database = await (this.#opening ??= openDatabase(this.#databaseName, storeName))
    return database.transaction(storeName, mode).objectStore(storeName)
  }

  async write(key: IDBValidKey, text: KeptText | null): Promise<void> {
    const store = await this.open("readwrite")
    if (text) store.put(text, key)
    else store.delete(key)
    // A page that is about to end would not come to it by itself.
    store.transaction.commit()
    await endOf(store.transaction)
  }
}
