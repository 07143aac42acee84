import { endOf, openDatabase, resultOf } from "../../base/stored/index.ts"
import { getWindowId, isWindowOpen } from "./openWindows.ts"
import type { DraftsByChat, StoredDraft } from "./StoredDraft.ts"
import type { DraftStorage } from "./withQuotaExceededFallback.ts"

const databaseName = "chat-drafts"
const storeName = "drafts"

/**
 * The drafts of one account in this window, and in windows that are gone. They lie in a database, not in
 * `localStorage`, which reaches the disk half a minute late: what was typed until the app was killed would
 * be gone. `formerId` names what older versions kept; each of those drafts moves to the first account that
 * writes it.
 */
export function openDraftStorage(accountId: string, formerId?: string): DraftStorage {
  const database = openDatabase(databaseName, storeName)
  // What has never opened, such as in a page without storage, is asked only once.
  database.catch(() => {})
  const keyOf = (chatId: string): IDBValidKey => [accountId, chatId, getWindowId()]
  let written: DraftsByChat = {}
  /** By chat: where older versions kept its draft. */
  const formerKeys = new Map<string, IDBValidKey>()

  const run = async (mode: IDBTransactionMode, work: (store: IDBObjectStore) => unknown) => {
    const transaction = (await database).transaction(storeName, mode)
    const end = endOf(transaction)
    await work(transaction.objectStore(storeName))
    await end
  }

  return {
    async getItem() {
      const stored: Record<string, StoredDraft> = {}
      const windowId = getWindowId()
      const isOpen = await isWindowOpen()
      await run("readwrite", async (store) => {
        const former = formerId === undefined ? [] : await readDrafts(store, formerId)
        for (const { key, chatId, draft } of former) {
          stored[chatId] = { ...draft, isUnclaimed: true }
          formerKeys.set(chatId, key)
        }
        const own = await readDrafts(store, accountId)
        for (const { chatId, draft, owner } of own) if (owner === windowId) stored[chatId] = draft
        for (const { key, chatId, draft, owner } of own) {
          // Two windows can have left something for the same chat: the other waits for the next time.
          if (isOpen(owner) || (stored[chatId] && !stored[chatId].isUnclaimed)) continue
          stored[chatId] = draft
          store.delete(key)
          store.put(draft, keyOf(chatId))
        }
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
          const formerKey = formerKeys.get(chatId)
          if (draft.isUnclaimed && formerKey !== undefined) store.delete(formerKey)
          if (!(chatId in next)) store.delete(keyOf(chatId))
        }
        for (const [chatId, draft] of Object.entries(next)) {
          if (before[chatId] !== draft) store.put(draft, keyOf(chatId))
        }
      })
      written = next
    },
    async removeItem() {
      await run("readwrite", (store) => void store.delete(rangeOf(accountId)))
      written = {}
    }
  }
}

const rangeOf = (accountId: string): IDBKeyRange => IDBKeyRange.bound([accountId], [accountId, []])

interface KeptDraft {
  readonly key: IDBValidKey
  readonly chatId: string
  readonly draft: StoredDraft
  /** The window in which it was written. */
  readonly owner: string
}

/** The newest first. */
async function readDrafts(store: IDBObjectStore, accountId: string): Promise<KeptDraft[]> {
  const keys = await resultOf(store.getAllKeys(rangeOf(accountId)))
  const drafts = (await resultOf(store.getAll(rangeOf(accountId)))) as StoredDraft[]
  return drafts
    .map((draft, index): KeptDraft => {
      const key = keys[index] as string[]
      const [, chatId = "", owner = ""] = key
      return { key, chatId, draft, owner }
    })
    .toSorted((a, b) => (b.draft.updatedAt ?? 0) - (a.draft.updatedAt ?? 0))
}
