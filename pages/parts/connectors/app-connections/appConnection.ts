import type { ChatIntegrationInfo } from "../model/chatIntegrationInfo.ts"
import { isBuiltinConnectorName } from "../model/isBuiltinConnectorName.ts"

/** How the user is connected to an app that a bot speaks of. */
export type AppConnection = {
  readonly displayName: string
  readonly iconUrl: string | null
} & (
  | { readonly status: "built_in" | "unknown" }
  | {
      readonly status: "missing" | "ready" | "configuration-needed"
      /** Of the page where the app is connected. */
      readonly connectUrl: string
    }
)

type ConnectUrlOf = (dbName: string) => string

export const connectionOfConnector = (
  { setupStatus, displayName, iconUrl, dbName }: ChatIntegrationInfo,
  connectUrlOf: ConnectUrlOf
): AppConnection => ({
  status: setupStatus,
  displayName,
  iconUrl: iconUrl || null,
  connectUrl: connectUrlOf(dbName)
})

interface AppQuestion {
  /** Null while nobody knows them. */
  readonly connectors: readonly ChatIntegrationInfo[] | null
  /** By which bots call the app. */
  readonly server: string
  readonly fallbackName: string
  readonly connectUrlOf: ConnectUrlOf
}

export function resolveAppConnection({
  connectors,
  server,
  fallbackName,
  connectUrlOf
}: AppQuestion): AppConnection {
  const unconnected = { displayName: fallbackName, iconUrl: null }
  if (isBuiltinConnectorName(server)) return { status: "built_in", ...unconnected }
  if (!connectors) return { status: "unknown", ...unconnected }
  const serving = connectors.filter((connector) => isConnectorFor(connector, server))
  const connector = serving.find(isReady) ?? serving[0]
  return connector
    ? connectionOfConnector(connector, connectUrlOf)
    : { status: "missing", ...unconnected, connectUrl: connectUrlOf(server) }
}

const isReady = ({ setupStatus }: ChatIntegrationInfo): boolean => setupStatus === "ready"

/** The user may have connected an app of the store more than once, by other names. */
const isConnectorFor = (
  { id, dbName, templateRef }: ChatIntegrationInfo,
  server: string
): boolean => [id, dbName, templateRef].includes(server)
