import { useEffect, useMemo, useState, useSyncExternalStore } from "react"
import { useAuthenticatedSession } from "../../../../service/account/index.ts"
import { getDraftStore } from "../../../../service/kept/index.ts"
import {
  CREATE_TASK_DRAFT_STORAGE_KEY,
  readCreateTaskDraft,
  type CreateTaskDraft,
  type TaskDraftStorage
} from "./createTaskDraft.ts"

const listeners = new Set<() => void>()

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Later: a draft that is too old goes while a component reads it. */
const tell = (): void => queueMicrotask(() => listeners.forEach((listener) => listener()))

/**
 * Of this person in this workspace: a draft names libraries and a project. It lies with the drafts of
 * chats, which reach the disk at once; `localStorage` takes half a minute.
 */
export function useTaskDraftStorage(): { storage: TaskDraftStorage; isLoaded: boolean } {
  const { session } = useAuthenticatedSession()
  const store = getDraftStore(session)
  const isLoaded = useSyncExternalStore(store.subscribe, store.isLoaded)
  const storage = useMemo(
    (): TaskDraftStorage => ({
      getItem: (key) => store.get(key)?.serializedMessage ?? null,
      setItem(key, serializedMessage) {
        void store.set(key, { serializedMessage, serializedFiles: "[]", updatedAt: Date.now() })
        tell()
      },
      removeItem(key) {
        void store.set(key, null)
        tell()
      }
    }),
    [store]
  )
  useEffect(() => {
    // After the form, which tells its last letters while the event is on its way down.
    const flush = () => store.flush()
    addEventListener("pagehide", flush)
    return () => removeEventListener("pagehide", flush)
  }, [store])
  return { storage, isLoaded }
}

/** What was there when the dialog opened, for as long as it is open. */
export function useInitialCreateDraft(shouldReadDraft: boolean): CreateTaskDraft | null {
  const { storage } = useTaskDraftStorage()
  const [draft] = useState(() => (shouldReadDraft ? readDraft(storage) : null))
  return draft
}

/** What lies there now. Null while nobody asks, and when there is nothing. */
export function useStoredDraft(
  storage: TaskDraftStorage,
  isAsked: boolean
): CreateTaskDraft | null {
  const read = () => (isAsked ? storage.getItem(CREATE_TASK_DRAFT_STORAGE_KEY) : null)
  const text = useSyncExternalStore(subscribe, read)
  return useMemo(() => (text === null ? null : readDraft(storage)), [storage, text])
}

const readDraft = (storage: TaskDraftStorage): CreateTaskDraft | null =>
  readCreateTaskDraft({ storage, now: new Date() })
