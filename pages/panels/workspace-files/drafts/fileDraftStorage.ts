import { endOf, openDatabase, resultOf } from "../../../base/stored/index.ts"
import { captureException } from "../../../base/telemetry/index.ts"
import type { FileDraft } from "./FileDraft.ts"

export interface FileDraftStorage {
  /** None where the browser keeps nothing. */
  readonly read: () => Promise<readonly (readonly [key: string, draft: FileDraft])[]>
  /** Null takes a draft away. */
  readonly write: (
    changes: readonly (readonly [key: string, draft: FileDraft | null])[]
  ) => Promise<void>
}

const storeName = "drafts"

/**
 * The drafts of one owner. They lie in a database, not in `localStorage`, which reaches the disk half a
 * minute late and holds no large file.
 */
export function openFileDraftStorage(ownerId: string): FileDraftStorage {
  const database = openDatabase("file-drafts", storeName)
  // Each question hears of it.
  database.catch(() => {})
  const own = IDBKeyRange.bound([ownerId], [ownerId, []])
  return {
    async read() {
      try {
        const store = (await database).transaction(storeName).objectStore(storeName)
        const [keys, drafts] = await Promise.all([
          resultOf(store.getAllKeys(own)),
          resultOf(store.getAll(own) as IDBRequest<FileDraft[]>)
        ])
        return keys.map((key, index) => [(key as string[])[1]!, drafts[index]!])
      } catch (error) {
        captureException(error)
        return []
      }
    },
    async write(changes) {
      try {
        const transaction = (await database).transaction(storeName, "readwrite")
        const store = transaction.objectStore(storeName)
        for (const [key, draft] of changes) {
          if (draft) store.put(draft, [ownerId, key])
          else store.delete([ownerId, key])
        }
        // A page that is about to end would not come to it by itself.
        transaction.commit()
        await endOf(transaction)
      } catch (error) {
        captureException(error)
      }
    }
  }
}
