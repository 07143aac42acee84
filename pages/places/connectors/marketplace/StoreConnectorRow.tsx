/*
 * Shows a store template as a connector row that is not connected, and hands the whole template
 * back to onSelect when it is chosen.
 */
import type { StoreIntegration } from "#shared/records/connectors/StoreIntegration.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ConnectorRow } from "../lists/ConnectorRow.tsx"

export interface StoreConnectorRowProps {
  readonly integration: StoreIntegration
  readonly name: string
  readonly description: string
  readonly onSelect: (integration: StoreIntegration) => void
}

/** A template of the store, which can be opened unless it is still to come. */
export function StoreConnectorRow({
  integration,
  name,
  description,
  onSelect
}: StoreConnectorRowProps) {
  const t = useTranslations("Connections.status")
  // A missing flag counts as available. When it is set, the row gets a note and no onSelect at
  // all.
  const isComingSoon = integration.is_coming_soon === true
  return (
    <ConnectorRow
      name={name}
      description={description}
      iconUrl={integration.icon_url}
      status="notConnected"
      note={isComingSoon ? t("coming_soon") : undefined}
      onSelect={isComingSoon ? undefined : () => onSelect(integration)}
    />
  )
}
