/*
 * Shows the connectors overview with its list split into two titled sections. The user's
 * preferences decide the split, and the overview receives it as a function to apply to the
 * connectors that it has.
 */
import { useQuery } from "@tanstack/react-query"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  connectorPreferencesRead,
  partitionUnifiedConnectors
} from "../../../parts/connectors/index.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { ConnectionsPage } from "./ConnectionsPage.tsx"
import type { ToSections } from "./ConnectorList.tsx"
import { ConnectorsOverview } from "./ConnectorsOverview.tsx"

const sections = ["installed", "sharedWithYou"] as const

/** What the assistant may use, above what it could use. */
export function UnifiedConnectionsPage() {
  const t = useTranslations("Connections.overview.sections")
  // The empty object stands in while there are no preferences, so the sections can be built
  // without waiting for them.
  const { data: preferences = {} } = useQuery(connectorPreferencesRead(procedureUtils))
  const toSections: ToSections = (connectors) => {
    const parts = partitionUnifiedConnectors(connectors, preferences)
    return sections.map((key) => ({ key, title: t(key), items: parts[key] }))
  }
  return (
    <ConnectionsPage>
      <ConnectorsOverview toSections={toSections} />
    </ConnectionsPage>
  )
}
