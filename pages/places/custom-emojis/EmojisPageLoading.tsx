/*
 * Shows a centred loader within the layout of a page.
 */
import { PageLayout, SivoLoaderCentered } from "../../base/design-system/index.ts"

export const EmojisPageLoading = () => (
  <PageLayout>
    <PageLayout.Content>
      <SivoLoaderCentered />
    </PageLayout.Content>
  </PageLayout>
)
