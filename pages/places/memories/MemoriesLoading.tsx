/*
 * Centres a small "thinking" loader in an otherwise empty page, without reading any data.
 */
import { PageLayout, SivoTaskLoader } from "../../base/design-system/index.ts"

export const MemoriesLoading = () => (
  <PageLayout>
    <PageLayout.Content className="flex min-h-full items-center justify-center">
      <SivoTaskLoader variant="thinking" iconSize={16} />
    </PageLayout.Content>
  </PageLayout>
)
