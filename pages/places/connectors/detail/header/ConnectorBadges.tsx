import { useQuery } from "@tanstack/react-query"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import { SivoBadge } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  connectorRead,
  getConnectorConnectionState,
  isAdminBlockedConnector
} from "../../../../parts/connectors/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { getAuthTypeLabelKey } from "./getAuthTypeLabelKey.ts"

const stateColors = {
  connected: "green",
  invalid_credentials: "orange",
  needs_connection: "neutral"
} as const

/** What there is to know of a connector at a glance. */
export function ConnectorBadges({ connector }: { readonly connector: Connector }) {
  const t = useTranslations("Shared.connectors.detail")
  const state = getConnectorConnectionState(connector)
  return (
    <div className="flex flex-wrap gap-1.5">
      {isAdminBlockedConnector(connector) ? (
        <SivoBadge color="red">{t("admin_blocked_badge")}</SivoBadge>
      ) : (
        <SivoBadge color={stateColors[state]}>{t(`state.${state}`)}</SivoBadge>
      )}
      <SivoBadge>{t(`visibility.${connector.visibility}`)}</SivoBadge>
      <SivoBadge>{t(getAuthTypeLabelKey(connector))}</SivoBadge>
      <IndexedConnectorBadge connectorName={connector.name} />
    </div>
  )
}

/** For a connector whose content can be searched without asking its server. */
export function IndexedConnectorBadge({ connectorName }: { readonly connectorName: string }) {
  const t = useTranslations("Shared.connectors.detail")
  const { data } = useQuery(connectorRead(procedureUtils, connectorName), queryClient)
  return data?.computedInfo.isIndexableConnector ? (
    <SivoBadge color="neutral">{t("indexed_badge")}</SivoBadge>
  ) : null
}
