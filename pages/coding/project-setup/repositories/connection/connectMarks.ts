import { useState } from "react"
import { z } from "zod"
import {
  REPOSITORY_PROVIDERS,
  type GitProvider
} from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { useAuthenticatedSession } from "../../../../service/account/index.ts"
import { kept, useIsLoaded, type Entries } from "../../../../service/kept/index.ts"
import { useConnectorFlowEndListener } from "./connectorFlowEnds.ts"

// While somebody connects a provider in the browser, the dialog that sent them there has a mark.

export const GIT_PROVIDER_CONNECT_PENDING_STORAGE_KEYS: Readonly<Record<GitProvider, string>> = {
  github: "code connecting github",
  gitlab: "code connecting gitlab"
}
const GIT_PROVIDER_CONNECT_PENDING_STORAGE_VALUE = "pending"

/** Also after the app was killed the dialog is there again for who comes back from the browser. */
export const connectMarks = kept(
  "connecting",
  z.literal(GIT_PROVIDER_CONNECT_PENDING_STORAGE_VALUE),
  { limit: null }
)

type ConnectMarks = Entries<typeof GIT_PROVIDER_CONNECT_PENDING_STORAGE_VALUE>

/** Settles when the mark will be found again, whatever becomes of the app. */
export async function markGitProviderConnectPending(
  provider: GitProvider,
  marks: ConnectMarks
): Promise<void> {
  clearConnectRedirect(marks)
  marks.write(
    GIT_PROVIDER_CONNECT_PENDING_STORAGE_KEYS[provider],
    GIT_PROVIDER_CONNECT_PENDING_STORAGE_VALUE
  )
  await marks.settled()
}

/** The dialog no longer opens by itself. */
export function clearConnectRedirect(marks: ConnectMarks): void {
  for (const key of Object.values(GIT_PROVIDER_CONNECT_PENDING_STORAGE_KEYS)) marks.forget(key)
}

const findPendingProvider = (marks: ConnectMarks): GitProvider | undefined =>
  REPOSITORY_PROVIDERS.find(
    (provider) => marks.read(GIT_PROVIDER_CONNECT_PENDING_STORAGE_KEYS[provider]) !== undefined
  )

/** The provider that was being connected when the component appeared, until any sign-in has ended. */
export function usePendingConnectProvider(): GitProvider | undefined {
  const marks = connectMarks(useAuthenticatedSession().session)
  const [provider, setProvider] = useState(() => findPendingProvider(marks))
  useConnectorFlowEndListener(() => setProvider(undefined))
  return provider
}

/** Whether there was a mark as soon as that could be told. A later one changes nothing. */
export function useHasPendingConnectRedirect(): boolean {
  const marks = connectMarks(useAuthenticatedSession().session)
  const isLoaded = useIsLoaded(marks)
  const [wasPending, setWasPending] = useState<boolean | null>(null)
  if (isLoaded && wasPending === null) setWasPending(findPendingProvider(marks) !== undefined)
  return wasPending ?? false
}
