import { SivoListGroup, SivoListHeading } from "../../../base/design-system/index.ts"
import { BleedListView } from "./BleedListView.tsx"
import { RowSkeletons } from "./rowSkeletons.tsx"

/** Stands for things with pictures, under a heading. */
export const TwoColumnListSkeleton = ({ rowCount }: { readonly rowCount: number }) => (
  <BleedListView skeleton>
    <SivoListGroup columns={2} separator={false}>
      <SivoListHeading />
      <RowSkeletons count={rowCount} isFramed hasDescription />
    </SivoListGroup>
  </BleedListView>
)
