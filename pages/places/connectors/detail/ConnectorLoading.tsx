import {
  IconPlug,
  PageLayout,
  SivoListGroup,
  SivoListView,
  SivoSkeleton
} from "../../../base/design-system/index.ts"
import { RowSkeletons } from "../../../service/routes/index.ts"

/** Stands for the page of one connector: its name, its switch, and what it is connected with. */
export const ConnectorLoading = () => (
  <PageLayout isLoading className="h-full">
    <PageLayout.TopBar />
    <PageLayout.Header icon={IconPlug}>
      <PageLayout.Header.Title />
      <PageLayout.Header.Description />
      <SivoSkeleton className="mt-3.5 mb-1 h-5 w-60" />
    </PageLayout.Header>
    <PageLayout.Content className="flex flex-col gap-5">
      <SivoSkeleton className="my-4 h-9 w-2/3" />
      <SivoSkeleton className="h-7 w-32" />
      <SivoListView skeleton>
        <SivoListGroup>
          <RowSkeletons count={2} hasDescription hasTrailing />
        </SivoListGroup>
      </SivoListView>
    </PageLayout.Content>
  </PageLayout>
)
