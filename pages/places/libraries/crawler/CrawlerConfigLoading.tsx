/*
 * Draws placeholders for a top bar and a content block in the ordinary page layout.
 */
import { PageLayout, SivoSkeleton } from "../../../base/design-system/index.ts"

export const CrawlerConfigLoading = () => (
  <PageLayout>
    <PageLayout.TopBar>
      <SivoSkeleton className="h-4 w-32" />
    </PageLayout.TopBar>
    <PageLayout.Content>
      <SivoSkeleton className="h-96 w-full rounded-card-md" />
    </PageLayout.Content>
  </PageLayout>
)
