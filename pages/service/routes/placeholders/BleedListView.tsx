import { cn, SivoListView, type SivoListViewProps } from "../../../base/design-system/index.ts"

/** A list whose rows hang outside of the text edge on both sides. */
export const BleedListView = ({ className, ...listProps }: SivoListViewProps) => (
  <SivoListView
    {...listProps}
    className={cn("-mx-4 w-[calc(100%+--spacing(8))] px-4", className)}
  />
)
