import { useState } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { SivoDialog, SivoDialogContent, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CreateConnectionDialogCustom } from "../add-connector/CreateConnectionDialogCustom.tsx"
import { getConnectorConnectionState } from "../model/connectorStatus.ts"
import { Connection } from "./Connection.tsx"
import { useConnect } from "./useConnect.ts"

export interface ConnectorDialogProps {
  /** The one to connect; null adds another. */
  readonly connector: Connector | null
  /** Where the user goes on who signs in in this same browser; here when absent. */
  readonly returnUrl?: string | undefined
  readonly onConnected?: ((connector: Connector) => void) | undefined
  readonly onClose: () => void
}

/** Leads to a connected connector. It closes once there is one, or when the user has enough. */
export function ConnectorDialog({
  connector: given,
  returnUrl,
  onConnected,
  onClose
}: ConnectorDialogProps) {
  const t = useTranslations("Connections.myConnections")
  const [added, setAdded] = useState<Connector | null>(null)
  const connect = useConnect(returnUrl)
  const connector = given ?? added
  const finish = (connected: Connector): void => {
    onConnected?.(connected)
    onClose()
  }
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent>
        {connector ? (
          <Connection
            connector={connector}
            connect={connect}
            onConnected={() => finish(connector)}
            onClose={onClose}
          />
        ) : (
          <CreateConnectionDialogCustom
            onAdded={(connector) => {
              if (getConnectorConnectionState(connector) === "connected") {
                toast.success(t("connectionSuccess"))
                finish(connector)
              } else {
                // Who adds one wants to use it.
                setAdded(connector)
                connect.mutate(connector)
              }
            }}
            onClose={onClose}
          />
        )}
      </SivoDialogContent>
    </SivoDialog>
  )
}
