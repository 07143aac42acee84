/*
 * Shows a switch that turns a connected connector on or off for the user, and saves the choice in
 * the preferences. It holds no state of its own: its position is worked out from the connector and
 * the preferences read.
 */
import { useQuery } from "@tanstack/react-query"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { SivoSetting, SivoSwitch, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  connectorPreferencesRead,
  getConnectorConnectionState,
  isAdminBlockedConnector,
  isConnectorEnabledForUser,
  useUpdatePreferences
} from "../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"

/** Lets people do without a connector for a while, and stay connected. */
export function ConnectorSwitch({ connector }: { readonly connector: Connector }) {
  const t = useTranslations("Shared.connectors.detail.switch")
  const { data: preferences } = useQuery(connectorPreferencesRead(procedureUtils), queryClient)
  const { mutate: updatePreferences } = useUpdatePreferences()
  // Refused credentials still count as connected here, so the switch stays while the user has to
  // reconnect.
  const isConnected = getConnectorConnectionState(connector) !== "needs_connection"
  // Until the preferences are known there is no position to show. Switching on later saves null
  // rather than true; only off is saved as a value, false.
  if (!preferences || !isConnected || isAdminBlockedConnector(connector)) return null
  return (
    <SivoSetting>
      <SivoSetting.Row title={t("title")} description={t("description")}>
        <SivoSwitch
          checked={isConnectorEnabledForUser(connector, preferences)}
          onCheckedChange={(isOn) =>
            updatePreferences(
              { connectorId: connector.id, isEnabled: isOn ? null : false },
              { onError: () => void toast.error(t("failed")) }
            )
          }
        />
      </SivoSetting.Row>
    </SivoSetting>
  )
}
