import { createContext, use, useMemo, type ReactNode } from "react"
import type { ClientEnv } from "#shared/service/client.ts"

/** What the account's pages know of the app around them. */
export interface AnviloSharedContext {
  readonly env: ClientEnv
  /** Calls the service's console; fails with a `DashboardError` when that refuses. */
  readonly callDashboardFromClient: (path: string) => Promise<Response>
  readonly extra: {
    /** What the app is called here. */
    readonly appName?: string
    /** An ISO 3166 code. */
    readonly userCountry?: string
  }
}

const Shared = createContext<AnviloSharedContext | null>(null)

export interface AnviloSharedProviderProps extends AnviloSharedContext {
  readonly children: ReactNode
}

export function AnviloSharedProvider({
  children,
  env,
  callDashboardFromClient,
  extra
}: AnviloSharedProviderProps) {
  const shared = useMemo(
    () => ({ env, callDashboardFromClient, extra }),
    [env, callDashboardFromClient, extra]
  )
  return <Shared value={shared}>{children}</Shared>
}

export function useAnviloSharedContext(): AnviloSharedContext {
  const shared = use(Shared)
  if (!shared) {
    throw new Error("useAnviloSharedContext must be used within an AnviloSharedProvider")
  }
  return shared
}
