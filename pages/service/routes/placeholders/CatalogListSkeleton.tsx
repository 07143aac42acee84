/*
 * Draws placeholder rows in two columns, six unless told otherwise, inside a list that is itself
 * marked as a skeleton.
 */
import { SivoListGroup, SivoListView } from "../../../base/design-system/index.ts"
import { RowSkeleton } from "./rowSkeletons.tsx"

/** Stands for a catalogue while it loads. */
export const CatalogListSkeleton = ({ rowCount = 6 }: { readonly rowCount?: number }) => (
  <SivoListView skeleton>
    <SivoListGroup columns={2}>
      {Array.from({ length: rowCount }, (_, row) => (
        <CatalogListRowSkeleton key={row} />
      ))}
    </SivoListGroup>
  </SivoListView>
)

/**
 * Left out, `separator` would reach the list item as undefined, which is not the same as false.
 */
export const CatalogListRowSkeleton = () => (
  <RowSkeleton hasDescription hasTrailing separator={false} />
)
