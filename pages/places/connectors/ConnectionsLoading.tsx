/*
 * Draws placeholders for the connections page while it loads. A feature flag of the organization
 * picks the unified or the legacy form; both share `PageShape` and differ only in their number of
 * rows, eight against six.
 */
import type { ReactNode } from "react"
import { IconPlug, PageLayout, SivoSkeleton } from "../../base/design-system/index.ts"
import { useSession } from "../../service/account/index.ts"
import { TwoColumnListSkeleton } from "../../service/routes/index.ts"

const UNIFIED_CONNECTIONS_SKELETON_ROWS = 8
const LEGACY_CONNECTIONS_SKELETON_ROWS = 6

/** Stands for the connections page in the form that the organization has. */
export function ConnectionsLoading() {
  // Without a session, or with the flag unset, the legacy form is shown.
  const flags = useSession()?.session.organization.featureFlags
  return flags?.["connections_unified_page"] ? (
    <UnifiedConnectionsLoading />
  ) : (
    <LegacyConnectionsLoading />
  )
}

/**
 * Exported apart from its page shape, so the list alone can be replaced while the header and
 * search are already there.
 */
export const UnifiedConnectionsListSkeleton = () => (
  <TwoColumnListSkeleton rowCount={UNIFIED_CONNECTIONS_SKELETON_ROWS} />
)

export const UnifiedConnectionsLoading = () => (
  <PageShape>
    <UnifiedConnectionsListSkeleton />
  </PageShape>
)

export const LegacyConnectionsLoading = () => (
  <PageShape>
    <TwoColumnListSkeleton rowCount={LEGACY_CONNECTIONS_SKELETON_ROWS} />
  </PageShape>
)

/** What both forms have above their list: the page's name, the search and the tabs. */
const PageShape = ({ children }: { readonly children: ReactNode }) => (
  <PageLayout isLoading className="h-full">
    <PageLayout.Header icon={IconPlug}>
      <PageLayout.Header.Title />
      <PageLayout.Header.Description />
    </PageLayout.Header>
    <PageLayout.Content>
      <SivoSkeleton className="h-7" />
      <SivoSkeleton className="mt-5 mb-6 h-4 w-44" />
      {children}
    </PageLayout.Content>
  </PageLayout>
)
