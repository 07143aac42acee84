import { createContext, useCallback, useContext, useEffect, useMemo, type ReactNode } from "react"
import type { ChatIntegrationInfo } from "../model/chatIntegrationInfo.ts"
import { resolveAppConnection, type AppConnection } from "./appConnection.ts"

interface AppConnections {
  /** Null while nobody knows them. */
  readonly connectors: readonly ChatIntegrationInfo[] | null
  /** Gives the address of the page where a connector is connected. */
  readonly connectUrlOf: (dbName: string) => string
  /** Told by each view that needs the connectors, so that they are read only for somebody. */
  readonly join?: (() => void) | undefined
}

const AppConnectionsContext = createContext<AppConnections | null>(null)

export interface AppConnectionsProviderProps extends AppConnections {
  readonly children: ReactNode
}

export function AppConnectionsProvider({
  connectors,
  connectUrlOf,
  join,
  children
}: AppConnectionsProviderProps) {
  const connections = useMemo(
    () => ({ connectors, connectUrlOf, join }),
    [connectors, connectUrlOf, join]
  )
  return <AppConnectionsContext value={connections}>{children}</AppConnectionsContext>
}

/** Null without a provider, too. */
export const useUserConnectors = (): readonly ChatIntegrationInfo[] | null =>
  useJoinedConnections()?.connectors ?? null

/** Gives what finds the connection of an app by its server. */
export function useAppConnections(): (server: string, fallbackName: string) => AppConnection {
  const connections = useJoinedConnections()
  return useCallback(
    (server, fallbackName) =>
      connections
        ? resolveAppConnection({ ...connections, server, fallbackName })
        : { status: "unknown", displayName: fallbackName, iconUrl: null },
    [connections]
  )
}

function useJoinedConnections(): AppConnections | null {
  const connections = useContext(AppConnectionsContext)
  const join = connections?.join
  useEffect(() => join?.(), [join])
  return connections
}
