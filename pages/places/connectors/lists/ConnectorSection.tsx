import type { ReactNode } from "react"
import {
  SivoListGroup,
  SivoListHeading,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoSkeleton
} from "../../../base/design-system/index.ts"

export interface ConnectorSectionProps {
  readonly title: string
  /** Of the connectors in it; unknown while they load. */
  readonly itemCount?: number | undefined
  readonly children?: ReactNode
  readonly isLoading?: boolean
  /** What is shown is being read again. */
  readonly isRefreshing?: boolean
  readonly skeletonCount: number
}

/** Connectors in two columns, under a heading. */
export function ConnectorSection({
  title,
  itemCount,
  children,
  isLoading = false,
  isRefreshing = false,
  skeletonCount
}: ConnectorSectionProps) {
  return (
    <SivoListGroup
      role="group"
      aria-label={title}
      aria-busy={isLoading || isRefreshing}
      columns={2}
      separator={false}
    >
      <SivoListHeading className="flex items-baseline gap-1.5">
        {title}
        {itemCount !== undefined && !isLoading && (
          <span className="text-muted tabular-nums">{itemCount}</span>
        )}
      </SivoListHeading>
      {isLoading
        ? Array.from({ length: skeletonCount }, (_, row) => <ConnectorRowSkeleton key={row} />)
        : children}
    </SivoListGroup>
  )
}

/** Stands for a connector: its icon, two lines of text and its state. */
export const ConnectorRowSkeleton = () => (
  <SivoListItem skeleton separator={false}>
    <SivoListItemLeading isFramed />
    <SivoListItemContent direction="column">
      <SivoListItemLabel />
      <SivoListItemDescription />
    </SivoListItemContent>
    <SivoSkeleton className="size-4 shrink-0 rounded-full" />
  </SivoListItem>
)
