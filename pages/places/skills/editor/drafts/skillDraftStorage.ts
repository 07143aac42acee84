import type { SkillDraft } from "./SkillDrafts.ts"

export interface SkillDraftStorage {
  readonly read: () => Promise<readonly (readonly [editorKey: string, draft: SkillDraft])[]>
  /** Without a draft what was there goes. */
  readonly write: (
    drafts: readonly (readonly [editorKey: string, draft: SkillDraft | undefined])[]
  ) => Promise<void>
}

const databaseName = "skill-drafts"
const storeName = "drafts"

/** The drafts of one place, on this machine. */
export function openSkillDraftStorage(placeId: string): SkillDraftStorage {
  const database = openDatabase()
  // What has never opened, such as in a page without storage, fails each question instead.
  database.catch(() => {})
  const own = IDBKeyRange.bound([placeId], [placeId, []])
  return {
    async read() {
      const store = (await database).transaction(storeName).objectStore(storeName)
      const [keys, drafts] = await Promise.all([
        settled(store.getAllKeys(own)),
        settled(store.getAll(own) as IDBRequest<SkillDraft[]>)
      ])
      return keys.map((key, index) => [(key as string[])[1]!, drafts[index]!])
    },
    async write(drafts) {
      const transaction = (await database).transaction(storeName, "readwrite")
      const store = transaction.objectStore(storeName)
      for (const [editorKey, draft] of drafts) {
        if (draft) store.put(draft, [placeId, editorKey])
        else store.delete([placeId, editorKey])
      }
      // A page that is about to end would not come to it by itself.
      transaction.commit()
      const { promise, resolve, reject } = Promise.withResolvers<void>()
      transaction.addEventListener("complete", () => resolve())
      transaction.addEventListener("abort", () => reject(transaction.error as DOMException))
      return promise
    }
  }
}

function openDatabase(): Promise<IDBDatabase> {
  const request = indexedDB.open(databaseName, 1)
  request.addEventListener("upgradeneeded", () => request.result.createObjectStore(storeName))
  return settled(request)
}

function settled<Value>(request: IDBRequest<Value>): Promise<Value> {
  const { promise, resolve, reject } = Promise.withResolvers<Value>()
  request.addEventListener("success", () => resolve(request.result))
  request.addEventListener("error", () => reject(request.error as DOMException))
  return promise
}
