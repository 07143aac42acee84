/*
 * Draws five placeholder rows, each with a face, two lines of text and a time, while a list loads.
 * The given label is all that a screen reader hears of it.
 */
import { SivoSkeleton } from "../../../base/design-system/index.ts"

/** Widths of the titles. */
const SKELETON_ROWS = ["62%", "48%", "71%", "55%", "40%"]

export interface InboxListSkeletonProps {
  readonly label: string
  readonly showsHeading?: boolean
}

/**
 * The widths are also the keys of the rows, so no two may be equal.
 */
export const InboxListSkeleton = ({ label, showsHeading = true }: InboxListSkeletonProps) => (
  <div role="status" aria-busy aria-label={label} data-testid="oska-inbox-page-loading">
    {showsHeading && <SivoSkeleton className="mx-3 mt-5 mb-3 h-2.5 w-28" />}
    {SKELETON_ROWS.map((width) => (
      <div key={width} className="flex items-start gap-3 px-3 py-2">
        <SivoSkeleton className="size-8 shrink-0 rounded-control" />
        <div className="grid flex-1 gap-2.5 pt-1">
          <SivoSkeleton className="h-2.5" style={{ width }} />
          <SivoSkeleton className="h-2 w-2/5" />
        </div>
        <SivoSkeleton className="mt-1 h-2 w-8" />
      </div>
    ))}
  </div>
)
