import type { Connector } from "#shared/records/connectors/Connector.ts"
import { buildDefaultCredential } from "../../../../parts/connectors/index.ts"

interface ConnectActions {
  readonly connector: Connector
  readonly connectorDisplayName: string
  readonly isConnecting: boolean
  /** There is nothing to sign in to. */
  readonly onConnectDefault: () => void
  readonly onOAuthConnect: (credential: { readonly name: string; readonly title: string }) => void
  readonly onOpenDialog: () => void
}

/** What a press on "Connect" does: as little is asked as the connector's server lets us. */
export const buildConnectorConnectHandler =
  ({
    connector,
    connectorDisplayName,
    isConnecting,
    onConnectDefault,
    onOAuthConnect,
    onOpenDialog
  }: ConnectActions) =>
  (): void => {
    const { name, computedInfo, connection_credentials: credentials } = connector
    if (isConnecting) return
    if (computedInfo.hasEmptyAuth) onConnectDefault()
    else if (computedInfo.hasAuthLink && !computedInfo.hasCredentials) {
      const existingNames = credentials.map((credential) => credential.name)
      onOAuthConnect(buildDefaultCredential(name, connectorDisplayName, existingNames))
    } else onOpenDialog()
  }
