import { useState } from "react"
import {
  REPOSITORY_PROVIDERS,
  type GitProvider
} from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { useAccountStorage, type AccountStorage } from "../../../projects/index.ts"
import { useConnectorFlowEndListener } from "./connectorFlowEnds.ts"

// While somebody connects a provider in the browser, the dialog that sent them there has a mark.

export const GIT_PROVIDER_CONNECT_PENDING_STORAGE_KEYS: Readonly<Record<GitProvider, string>> = {
  github: "code connecting github",
  gitlab: "code connecting gitlab"
}
const GIT_PROVIDER_CONNECT_PENDING_STORAGE_VALUE = "pending"

/** Settles when the mark will be found again, whatever becomes of the app; also when it can't be kept. */
export async function markGitProviderConnectPending(
  provider: GitProvider,
  storage: AccountStorage | undefined
): Promise<void> {
  if (!storage) return
  try {
    await Promise.all([
      clearConnectRedirect(storage),
      storage.setItem(
        GIT_PROVIDER_CONNECT_PENDING_STORAGE_KEYS[provider],
        GIT_PROVIDER_CONNECT_PENDING_STORAGE_VALUE
      )
    ])
  } catch (error) {
    console.warn("Nobody will remember that a provider is being connected", { error })
  }
}

/** The dialog no longer opens by itself. */
export async function clearConnectRedirect(storage: AccountStorage): Promise<void> {
  const keys = Object.values(GIT_PROVIDER_CONNECT_PENDING_STORAGE_KEYS)
  await Promise.all(keys.map((key) => storage.removeItem(key)))
}

const findPendingProvider = (storage: AccountStorage): GitProvider | undefined =>
  REPOSITORY_PROVIDERS.find(
    (provider) =>
      storage.getItem(GIT_PROVIDER_CONNECT_PENDING_STORAGE_KEYS[provider]) ===
      GIT_PROVIDER_CONNECT_PENDING_STORAGE_VALUE
  )

/** The provider that was being connected when the component appeared, until any sign-in has ended. */
export function usePendingConnectProvider(): GitProvider | undefined {
  const { storage } = useAccountStorage()
  const [provider, setProvider] = useState(() => findPendingProvider(storage))
  useConnectorFlowEndListener(() => setProvider(undefined))
  return provider
}

/** Whether there was a mark as soon as that could be told. A later one changes nothing. */
export function useHasPendingConnectRedirect(): boolean {
  const { storage, isLoaded } = useAccountStorage()
  const [wasPending, setWasPending] = useState<boolean | null>(null)
  if (isLoaded && wasPending === null) setWasPending(findPendingProvider(storage) !== undefined)
  return wasPending ?? false
}
