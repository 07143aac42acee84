import type {
  LocalPlugin,
  LocalPluginConnector
} from "#shared/records/local-plugins/LocalPlugin.ts"

export interface PluginConnection extends Pick<LocalPluginConnector, "id" | "status"> {
  /** How the plugin's connector was found among those of the account, and why so. */
  readonly matchedBy: string | null
  readonly reason: string | null
  /** Those that it could be, too. */
  readonly candidates: readonly string[]
  /** Null for one that the account's catalogue does not have: it has no page in Connections. */
  readonly connector: {
    readonly name: string
    readonly displayName: string
    readonly iconUrl: string | null
  } | null
}

/** A row for each connector. This machine finds one by its exact name only, so there is nothing to explain. */
export const localPluginConnections = (
  plugin: Pick<LocalPlugin, "connectors">,
  iconUrls: ReadonlyMap<string, string>
): readonly PluginConnection[] =>
  plugin.connectors.map((connector) => ({
    id: connector.id,
    status: connector.status,
    matchedBy: null,
    reason: null,
    candidates: [],
    connector: isKnown(connector)
      ? {
          name: connector.connectorId,
          displayName: connector.displayName,
          iconUrl: iconUrls.get(connector.connectorId) ?? null
        }
      : null
  }))

/** One that the account's catalogue has. */
type KnownConnector = LocalPluginConnector & {
  readonly displayName: string
  readonly connectorId: string
}

/** Those that somebody can connect, and has not, or has to connect again. */
export const getConnectorsToConnect = ({
  connectors
}: Pick<LocalPlugin, "connectors">): readonly KnownConnector[] =>
  connectors.filter(isKnown).filter(({ status }) => isToConnect(status))

export const isToConnect = (status: LocalPluginConnector["status"]): boolean =>
  status === "needs_connection" || status === "invalid_credentials"

export const getConnectorHref = (name: string): string => `/connections/${encodeURIComponent(name)}`

const isKnown = (connector: LocalPluginConnector): connector is KnownConnector =>
  Boolean(connector.displayName && connector.connectorId)
