import { useMemo, useSyncExternalStore } from "react"
import { useAuthenticatedSession } from "../../service/account/index.ts"
import { getDraftStore, type DraftStore } from "../../service/kept/index.ts"

/** Texts by name. Each change settles when it is on the disk. */
export interface AccountStorage {
  readonly getItem: (key: string) => string | null
  readonly setItem: (key: string, value: string) => Promise<void>
  readonly removeItem: (key: string) => Promise<void>
}

/**
 * What an account has begun and will come back to, also after the app was killed: `localStorage` reaches the
 * disk half a minute late. It is empty until `isLoaded`.
 */
export function useAccountStorage(): {
  readonly storage: AccountStorage
  readonly isLoaded: boolean
} {
  const store = getDraftStore(useAuthenticatedSession().session)
  const isLoaded = useSyncExternalStore(store.subscribe, store.isLoaded)
  return { storage: useMemo(() => createAccountStorage(store), [store]), isLoaded }
}

export const createAccountStorage = (store: DraftStore): AccountStorage => ({
  getItem: (key) => store.get(key)?.serializedMessage ?? null,
  setItem: (key, value) =>
    store.set(key, { serializedMessage: value, serializedFiles: "[]", updatedAt: Date.now() }),
  removeItem: (key) => store.set(key, null)
})
