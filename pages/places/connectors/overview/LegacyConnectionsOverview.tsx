/*
 * Shows the connectors overview with one section per connection status, by giving the shared
 * overview a function that sorts connectors into three lists.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import { categorizeConnectors } from "../../../parts/connectors/index.ts"
import { ConnectionsPage } from "./ConnectionsPage.tsx"
import type { ToSections } from "./ConnectorList.tsx"
import { ConnectorsOverview } from "./ConnectorsOverview.tsx"

/**
 * Sets the order of the sections; each name is also the key of its list and its title.
 */
const statuses = ["needsAttention", "connected", "notConnected"] as const

/** Connectors by how they stand. */
export function LegacyConnectionsOverview() {
  const t = useTranslations("Connections.overview.sections")
  const toSections: ToSections = (connectors) => {
    const lists = categorizeConnectors(connectors, ({ computedInfo }) => computedInfo)
    return statuses.map((key) => ({ key, title: t(key), items: lists[key] }))
  }
  return (
    <ConnectionsPage>
      <ConnectorsOverview toSections={toSections} />
    </ConnectionsPage>
  )
}
