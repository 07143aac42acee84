import { useSession } from "../../../service/account/index.ts"
import { LegacyConnectionsOverview } from "./LegacyConnectionsOverview.tsx"
import { UnifiedConnectionsPage } from "./UnifiedConnectionsPage.tsx"

/** The list of connectors in the form that the organization has. */
export function ConnectionsOverviewV2() {
  const flags = useSession()?.session.organization.featureFlags
  return flags?.["connections_unified_page"] === true ? (
    <UnifiedConnectionsPage />
  ) : (
    <LegacyConnectionsOverview />
  )
}
