/*
 * Asks first whether the user may read the knowledge, and only then looks at the address. Until
 * the answer is there it shows the placeholder or an error with a way to retry; after that, either
 * the reader or a card that says why it is closed. An address that gives no path ends in "not
 * found".
 */
import { useQuery } from "@tanstack/react-query"
import { IconBookBookmark, PageLayout, SivoEmptyStateCard } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { useAppNavigationSelector } from "../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../service/query/index.ts"
import { RouteErrorScreen, SurfaceRouteNotFound } from "../../service/routes/index.ts"
import { KnowledgePending } from "./KnowledgePending.tsx"
import { parseKnowledgeReaderRoute } from "./parseKnowledgeReaderRoute.ts"
import { KnowledgeReaderPage } from "./reader/KnowledgeReaderPage.tsx"
import { knowledgeRouteAccessRead } from "./reads.ts"

/** What the assistant has written down, for those who may read it. */
export function KnowledgeRoute() {
  const { data, isError, isFetching, refetch } = useQuery(
    knowledgeRouteAccessRead(procedureUtils),
    queryClient
  )
  // Data is checked before the error, so a failed later read does not take away a page that is
  // already open.
  if (!data) {
    return isError ? (
      <RouteErrorScreen isRetrying={isFetching} onRetry={() => void refetch()} />
    ) : (
      <KnowledgePending />
    )
  }
  switch (data.type) {
    case "enabled":
      return <KnowledgeReaderRoute />
    case "disabled_by_admin":
    case "unavailable":
      return <KnowledgeClosed reason={data.type} />
    default:
      // `satisfies never` makes the type check fail when a kind of access is added without a case.
      // At run time an unknown one throws.
      throw new Error(`Unknown access: ${data.type satisfies never as string}`)
  }
}

function KnowledgeReaderRoute() {
  const pathname = useAppNavigationSelector((location) => location.pathname)
  const path = parseKnowledgeReaderRoute(pathname)
  // An empty path is an array and so counts as true: the root of the knowledge opens the reader.
  return path ? <KnowledgeReaderPage path={path} /> : <SurfaceRouteNotFound />
}

function KnowledgeClosed({ reason }: { readonly reason: "disabled_by_admin" | "unavailable" }) {
  // The reason is part of the text's key, as in `unavailable.title`, so a new reason needs a title
  // and a description.
  const t = useTranslations("Knowledge.access")
  return (
    <PageLayout verticalAlign="center" className="h-full">
      <PageLayout.Content>
        <SivoEmptyStateCard
          icon={IconBookBookmark}
          title={t(`${reason}.title`)}
          description={t(`${reason}.description`)}
        />
      </PageLayout.Content>
    </PageLayout>
  )
}
