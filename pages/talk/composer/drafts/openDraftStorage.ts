import type { DraftsByChat, StoredDraft } from "./StoredDraft.ts"
import type { DraftStorage } from "./withQuotaExceededFallback.ts"

const databaseName = "chat-drafts"
const storeName = "drafts"

/**
 * The drafts of one account. They lie in a database, not in `localStorage`, which reaches the disk half
 * a minute late: what was typed until the app was killed would be gone. `formerId` names what older
 * versions kept; each of those drafts moves to the first account that writes it.
 */
export function openDraftStorage(accountId: string, formerId?: string): DraftStorage {
  const database = openDatabase()
  // What has never opened, such as in a page without storage, is asked only once.
  database.catch(() => {})
  const drafts = draftsOf(accountId)
  let written: DraftsByChat = {}

  const run = async (mode: IDBTransactionMode, work: (store: IDBObjectStore) => void) => {
    const transaction = (await database).transaction(storeName, mode)
    work(transaction.objectStore(storeName))
    await settled(transaction)
  }

  return {
    async getItem() {
      const stored: Record<string, StoredDraft> = {}
      await run("readonly", (store) => {
        // The account's own are read last, and count.
        if (formerId !== undefined) {
          readEach(store, draftsOf(formerId), (chatId, draft) => {
            stored[chatId] = { ...draft, isUnclaimed: true }
          })
        }
        readEach(store, drafts, (chatId, draft) => {
          stored[chatId] = draft
        })
      })
      written = stored
      return written
    },
    /** Writes only what has changed since the last time. */
    async setItem(next) {
      const before = written
      await run("readwrite", (store) => {
        for (const [chatId, draft] of Object.entries(before)) {
          if (next[chatId] === draft) continue
          if (draft.isUnclaimed && formerId !== undefined) store.delete([formerId, chatId])
          if (!(chatId in next)) store.delete([accountId, chatId])
        }
        for (const [chatId, draft] of Object.entries(next)) {
          if (before[chatId] !== draft) store.put(draft, [accountId, chatId])
        }
      })
      written = next
    },
    async removeItem() {
      await run("readwrite", (store) => void store.delete(drafts))
      written = {}
    }
  }
}

const draftsOf = (accountId: string): IDBKeyRange =>
  IDBKeyRange.bound([accountId], [accountId, []])

function readEach(
  store: IDBObjectStore,
  drafts: IDBKeyRange,
  read: (chatId: string, draft: StoredDraft) => void
): void {
  const request = store.openCursor(drafts)
  request.addEventListener("success", () => {
    const cursor = request.result
    if (!cursor) return
    read((cursor.key as string[])[1] ?? "", cursor.value as StoredDraft)
    cursor.continue()
  })
}

function openDatabase(): Promise<IDBDatabase> {
  const { promise, resolve, reject } = Promise.withResolvers<IDBDatabase>()
  const request = indexedDB.open(databaseName, 1)
  request.addEventListener("upgradeneeded", () => request.result.createObjectStore(storeName))
  request.addEventListener("success", () => resolve(request.result))
  request.addEventListener("error", () => reject(request.error as DOMException))
  return promise
}

function settled(transaction: IDBTransaction): Promise<void> {
  const { promise, resolve, reject } = Promise.withResolvers<void>()
  transaction.addEventListener("complete", () => resolve())
  transaction.addEventListener("abort", () => reject(transaction.error as DOMException))
  return promise
}
