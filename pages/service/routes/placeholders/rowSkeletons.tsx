/*
 * Draws placeholder rows out of the design system's own list parts. Neither component brings a
 * list with it, so the caller has to put one around the rows.
 */
import {
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListItemTrailing
} from "../../../base/design-system/index.ts"

export interface RowSkeletonProps {
  /** A name with a line of text below it, not a name alone. */
  readonly hasDescription?: boolean
  readonly isFramed?: boolean
  readonly hasTrailing?: boolean
  readonly separator?: boolean
}

/** Stands for a row of any list. */
export function RowSkeleton({
  hasDescription = false,
  isFramed,
  hasTrailing = false,
  separator
}: RowSkeletonProps) {
  return (
    <SivoListItem skeleton separator={separator}>
      <SivoListItemLeading isFramed={isFramed} />
      <SivoListItemContent direction="column">
        <SivoListItemLabel />
        {hasDescription && <SivoListItemDescription />}
      </SivoListItemContent>
      {hasTrailing && <SivoListItemTrailing />}
    </SivoListItem>
  )
}

export interface RowSkeletonsProps extends RowSkeletonProps {
  readonly count: number
}

/**
 * Gives a bare array, so the rows can stand beside a heading in the caller's group. The index will
 * do as a key, because the rows are alike and never change places.
 */
export const RowSkeletons = ({ count, ...rowProps }: RowSkeletonsProps) =>
  Array.from({ length: count }, (_, row) => <RowSkeleton key={row} {...rowProps} />)
