/*
 * Picks the form of a connector's page by a feature flag of the organization, and loads what that
 * page reads. Both forms run through ConnectorPage and differ only in the Screen they pass to it.
 */
import { connectorPreferencesRead, connectorRead } from "../../../parts/connectors/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { useRequiredRouteStringParam } from "../../../service/navigation/index.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { loadRouteReads, type AppRouteContext } from "../../../service/routes/index.ts"
import { ConnectorDetailContent } from "./ConnectorDetailContent.tsx"
import { ConnectorPage } from "./ConnectorPage.tsx"
import { UnifiedConnectorDetail } from "./UnifiedConnectorDetail.tsx"

/** The page of one connector, in the form that the organization has. */
export function ConnectorDetailRoute() {
  const connectorName = useRequiredRouteStringParam("connectorName")
  // Without a session there are no flags, and the page with tabs is shown. The key on either page
  // makes React start afresh for another connector, so that a chosen tab or an open dialog does
  // not carry over.
  const flags = useSession()?.session.organization.featureFlags
  return flags?.["connections_unified_page"] ? (
    <UnifiedConnectorDetailPage key={connectorName} connectorName={connectorName} />
  ) : (
    <ConnectorPage
      key={connectorName}
      connectorName={connectorName}
      Screen={ConnectorDetailContent}
    />
  )
}

export const UnifiedConnectorDetailPage = ({
  connectorName
}: {
  readonly connectorName: string
}) => <ConnectorPage connectorName={connectorName} Screen={UnifiedConnectorDetail} />

/**
 * Only the connector is required. The preferences are deferred, as the switch simply stays away
 * until they are there.
 */
export const loadConnectorDetail = (
  { queryClient }: Pick<AppRouteContext, "queryClient">,
  connectorName: string
): Promise<void> =>
  loadRouteReads({
    required: [queryClient.ensureQueryData(connectorRead(procedureUtils, connectorName))],
    deferred: [queryClient.ensureQueryData(connectorPreferencesRead(procedureUtils))]
  })
