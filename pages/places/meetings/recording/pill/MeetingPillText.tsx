import type { ReactNode } from "react"
import { cn } from "../../../../base/design-system/index.ts"
import { getDirection, useLocale } from "../../../../base/i18n/index.ts"
import { useMeetingPill } from "./MeetingPillProvider.tsx"

interface MeetingPillTextProps {
  readonly side: "start" | "end"
  /** In cells, from that side. */
  readonly column: number
  /** In cells, from the top to the text's middle. */
  readonly middleRow: number
  /** In cells, what a long text leaves to others on its line. */
  readonly room?: number
  readonly className?: string
  readonly children: ReactNode
}

/** Something that stands on the field, and that no tile covers. */
export function MeetingPillText({
  side,
  column,
  middleRow,
  room = 1,
  className,
  children
}: MeetingPillTextProps) {
  const { cellSize, gridMaxWidth } = useMeetingPill()
  const isRightAligned = (side === "end") === (getDirection(useLocale()) === "ltr")
  const offset = column * cellSize
  return (
    <div
      data-meeting-pill-text-align={isRightAligned ? "right" : "left"}
      className={cn(
        "absolute flex w-max items-center gap-1.5 bg-card whitespace-nowrap",
        className
      )}
      style={{
        left: isRightAligned ? gridMaxWidth - offset : offset,
        top: middleRow * cellSize,
        maxWidth: gridMaxWidth - offset - room * cellSize,
        translate: `${isRightAligned ? "-100%" : "0"} -50%`
      }}
    >
      {children}
    </div>
  )
}
