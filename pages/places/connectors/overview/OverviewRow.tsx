import { memo } from "react"
import type { Connector } from "#shared/records/connectors/Connector.ts"
import {
  getConnectorStatus,
  getLocalizedConnectorDescription,
  getLocalizedConnectorName
} from "../../../parts/connectors/index.ts"
import { ConnectorRow } from "../lists/ConnectorRow.tsx"
import type { useStatusTexts } from "../lists/useStatusTexts.ts"

export interface OverviewRowProps {
  readonly connector: Connector
  /** The list looks these up once for all rows. */
  readonly locale: string
  readonly texts: ReturnType<typeof useStatusTexts>
  readonly push: (href: string) => void
}

/** Leads to the page of a connector. Scrolling draws only those that come into sight. */
export const OverviewRow = memo(function OverviewRow({
  connector,
  locale,
  texts,
  push
}: OverviewRowProps) {
  const { name, icon_url, computedInfo } = connector
  const { blockedBy } = computedInfo
  const status = getConnectorStatus(computedInfo)
  return (
    <ConnectorRow
      name={getLocalizedConnectorName(connector, locale)}
      description={getLocalizedConnectorDescription(connector, locale)}
      iconUrl={icon_url}
      status={blockedBy ? "notConnected" : status}
      note={blockedBy ? texts[blockedBy] : texts[status]}
      onSelect={() => push(`/connections/${encodeURIComponent(name)}`)}
    />
  )
})
