import { memo } from "react"
import { cn } from "../../../../base/design-system/index.ts"

interface MeetingPillGridCellProps {
  readonly cellSize: number
  /** The pointer has just been here. */
  readonly isActive: boolean
}

/** Lights up under the pointer and fades slowly, so that the pointer leaves a trail. */
export const MeetingPillGridCell = memo(function MeetingPillGridCell({
  cellSize,
  isActive
}: MeetingPillGridCellProps) {
  return (
    <span
      className={cn(
        "block border-s border-t border-default/50 transition-colors",
        isActive
          ? "bg-state-pressed duration-0"
          : "duration-[750ms] hover:bg-state-pressed hover:duration-100"
      )}
      style={{ width: cellSize, height: cellSize }}
    />
  )
})
