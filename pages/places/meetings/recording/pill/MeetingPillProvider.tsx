import {
  createContext,
  useContext,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type ReactNode
} from "react"
import { cn } from "../../../../base/design-system/index.ts"
import type { MeetingPillSize } from "./animatedTiles.ts"
import { getElementContentWidth } from "./getElementContentWidth.ts"
import type { GridSize } from "./gridCells.ts"

/** In pixels: a line of text is as high as one cell. */
const CELL_SIZE = 16
const ROWS = { sm: 3, lg: 5 } as const satisfies Record<MeetingPillSize, number>

/** The field of cells behind a pill's texts. Lengths are pixels. */
export interface MeetingPillField extends GridSize {
  readonly gridWidth: number
  readonly gridHeight: number
  /** What can be seen of it: the last column may be cut. */
  readonly gridMaxWidth: number
  readonly size: MeetingPillSize
}

const MeetingPillContext = createContext<MeetingPillField | null>(null)

export function useMeetingPill(): MeetingPillField {
  const field = useContext(MeetingPillContext)
  if (!field) throw new Error("Only a pill has a field")
  return field
}

interface MeetingPillProviderProps {
  readonly size: MeetingPillSize
  readonly label: string
  readonly className?: string
  readonly children: ReactNode
}

/** A pill as wide as its place, once that is known. */
export function MeetingPillProvider({
  size,
  label,
  className,
  children
}: MeetingPillProviderProps) {
  const pill = useRef<HTMLElement>(null)
  const [gridMaxWidth, setGridMaxWidth] = useState(0)
  useLayoutEffect(() => {
    const element = pill.current!
    const measure = () => setGridMaxWidth(getElementContentWidth(element))
    measure()
    const widths = new ResizeObserver(measure)
    widths.observe(element)
    return () => widths.disconnect()
  }, [])
  const field = useMemo(() => createField(size, gridMaxWidth), [size, gridMaxWidth])
  return (
    <section
      ref={pill}
      // For whoever has just pressed its last button.
      tabIndex={-1}
      aria-label={label}
      className={cn("overflow-hidden rounded-card-md border border-darker bg-card", className)}
    >
      <div className="relative" style={{ height: field.gridHeight }}>
        {gridMaxWidth > 0 && <MeetingPillContext value={field}>{children}</MeetingPillContext>}
      </div>
    </section>
  )
}

function createField(size: MeetingPillSize, gridMaxWidth: number): MeetingPillField {
  const rowCount = ROWS[size]
  const columnCount = Math.ceil(gridMaxWidth / CELL_SIZE)
  return {
    cellSize: CELL_SIZE,
    columnCount,
    rowCount,
    gridWidth: columnCount * CELL_SIZE,
    gridHeight: rowCount * CELL_SIZE,
    gridMaxWidth,
    size
  }
}
