/*
 * Draws grey shapes while the knowledge is on its way, so that something of the right form stands
 * there at once. The pathname decides which: a path to a document gets a title and lines of text,
 * anything else gets rows of a list.
 */
import {
  PageLayout,
  SivoListGroup,
  SivoListView,
  SivoSkeleton
} from "../../base/design-system/index.ts"
import { useAppNavigationSelector } from "../../service/navigation/index.ts"
import { RowSkeleton } from "../../service/routes/index.ts"
import { parseKnowledgeReaderRoute } from "./parseKnowledgeReaderRoute.ts"

const rowCount = 8

/** Stands for the list of the knowledge, or for one of its documents. */
export function KnowledgePending() {
  // A path such as `["dairy"]` has length 1 and means a document. An empty path is the list
  // itself, and a pathname that gives no path at all falls back to the list as well.
  const isDocument = useAppNavigationSelector(({ pathname }) =>
    Boolean(parseKnowledgeReaderRoute(pathname)?.length)
  )
  return isDocument ? <KnowledgeDetailLoading /> : <KnowledgeLoading />
}

export const KnowledgeRowSkeleton = () => <RowSkeleton />

export const KnowledgeLoading = () => (
  <PageLayout>
    <PageLayout.TopBar />
    <PageLayout.Content>
      <SivoListView skeleton>
        <SivoListGroup>
          {Array.from({ length: rowCount }, (_, row) => (
            <KnowledgeRowSkeleton key={row} />
          ))}
        </SivoListGroup>
      </SivoListView>
    </PageLayout.Content>
  </PageLayout>
)

export const KnowledgeDetailLoading = () => (
  <PageLayout>
    <PageLayout.TopBar>
      <SivoSkeleton className="h-4 w-40" />
    </PageLayout.TopBar>
    <PageLayout.Content className="flex max-w-measure flex-col gap-3">
      <SivoSkeleton className="mb-3 h-6 w-2/5" />
      <SivoSkeleton className="h-4" />
      <SivoSkeleton className="h-4" />
      <SivoSkeleton className="h-4 w-3/4" />
    </PageLayout.Content>
  </PageLayout>
)
