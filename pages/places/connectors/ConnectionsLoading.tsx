import { PageLayout, SivoSkeleton } from "../../base/design-system/index.ts"
import { useSession } from "../../service/account/index.ts"
import { CatalogListSkeleton, TwoColumnListSkeleton } from "../../service/routes/index.ts"

const UNIFIED_CONNECTIONS_SKELETON_ROWS = 8

/** Stands for the connections page in the form that the organization has. */
export function ConnectionsLoading() {
  const flags = useSession()?.session.organization.featureFlags
  return flags?.["connections_unified_page"] ? (
    <UnifiedConnectionsLoading />
  ) : (
    <LegacyConnectionsLoading />
  )
}

export const UnifiedConnectionsListSkeleton = () => (
  <TwoColumnListSkeleton rowCount={UNIFIED_CONNECTIONS_SKELETON_ROWS} />
)

export const UnifiedConnectionsLoading = () => (
  <PageLayout>
    <PageLayout.TopBar />
    <PageLayout.Content>
      <UnifiedConnectionsListSkeleton />
    </PageLayout.Content>
  </PageLayout>
)

export const LegacyConnectionsLoading = () => (
  <PageLayout>
    <PageLayout.TopBar>
      <SivoSkeleton className="h-4 w-32" />
    </PageLayout.TopBar>
    <PageLayout.Content>
      <CatalogListSkeleton />
    </PageLayout.Content>
  </PageLayout>
)
