/*
 * Lets one pick the rows and columns of a new table inside a menu item. The pointer and the arrow
 * keys write the same size, which sets the highlight and the label, and selecting the item reports
 * it. Both go through the same clamp, so a size stays from 1 to 8 each way. Where text runs from
 * right to left, columns are counted from the right edge and the left and right keys change
 * places.
 */
import { type KeyboardEvent, type PointerEvent, useState } from "react"
import { runsRightToLeft, SivoDropdownMenuItem } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

interface TableSize {
  readonly rows: number
  readonly columns: number
}

interface TableSizeItemProps {
  readonly onChoose: (size: TableSize) => void
}

const MOST: TableSize = { rows: 8, columns: 8 }
/** In pixels. */
const CELL = 24

/** A grid that one sizes a new table in, with the pointer or by arrow keys. */
export function TableSizeItem({ onChoose }: TableSizeItemProps) {
  const t = useTranslations("Slides.insert")
  // Selecting the item before any move or arrow key gives a table of 3 by 3.
  const [size, setSize] = useState<TableSize>({ rows: 3, columns: 3 })
  const { rows, columns } = size
  const follow = ({ currentTarget, clientX, clientY }: PointerEvent): void => {
    const { left, right, top } = currentTarget.getBoundingClientRect()
    const isMirrored = runsRightToLeft(currentTarget)
    // A pointer 50 pixels in is 50 / 24, or about 2.08 cells along, and rounding up makes that
    // column 3. So the cell under the pointer is part of the table.
    setSize({
      columns: within((isMirrored ? right - clientX : clientX - left) / CELL, MOST.columns),
      rows: within((clientY - top) / CELL, MOST.rows)
    })
  }
  const pressKey = (event: KeyboardEvent): void => {
    const isMirrored = runsRightToLeft(event.currentTarget)
    const across = isMirrored ? -1 : 1
    // Each pair is the change in rows, then in columns. Any other key finds nothing here and goes
    // on to the menu, so Enter can still select the item.
    const step = {
      ArrowLeft: [0, -across],
      ArrowRight: [0, across],
      ArrowUp: [-1, 0],
      ArrowDown: [1, 0]
    }[event.key]
    if (!step) return
    // The menu would go elsewhere.
    event.preventDefault()
    event.stopPropagation()
    // At an edge the size stays as it is: ArrowRight from 8 columns asks for 9 and gets 8.
    setSize({
      rows: within(rows + step[0]!, MOST.rows),
      columns: within(columns + step[1]!, MOST.columns)
    })
  }
  return (
    <SivoDropdownMenuItem
      className="flex-col items-center data-highlighted:bg-transparent"
      onSelect={() => onChoose(size)}
      onKeyDown={pressKey}
    >
      <span className="block">
        <span
          className="relative block border border-control"
          style={{ width: MOST.columns * CELL, height: MOST.rows * CELL }}
          onPointerMove={follow}
        >
          <span
            className="absolute start-0 top-0 bg-state-brand outline-2 -outline-offset-1 outline-(--border-focus)"
            style={{ width: columns * CELL, height: rows * CELL }}
          />
          <TableGridLines columns={MOST.columns} rows={MOST.rows} />
        </span>
        <span className="mt-1 block text-center tabular-nums">
          {t("table_size", { rows, columns })}
        </span>
      </span>
    </SivoDropdownMenuItem>
  )
}

/**
 * Rounds up first and clamps after, so a pointer at or before the very edge, with 0 or less, still
 * gives 1.
 */
const within = (track: number, most: number): number =>
  Math.min(Math.max(Math.ceil(track), 1), most)

/** Between the tracks: what is around them has an edge of its own. */
const innerLines = (count: number): readonly number[] =>
  Array.from({ length: count - 1 }, (_, place) => place + 1)

/**
 * One unit of the viewBox is one cell, so the lines of 8 columns lie at x 1 to 7. The stroke is
 * kept from scaling, or it would grow with the cells.
 */
const TableGridLines = ({ columns, rows }: TableSize) => (
  <svg
    aria-hidden
    viewBox={`0 0 ${columns} ${rows}`}
    className="absolute inset-0 size-full text-(--border-control)"
  >
    {[
      ...innerLines(columns).map((x) => `M${x} 0V${rows}`),
      ...innerLines(rows).map((y) => `M0 ${y}H${columns}`)
    ].map((line) => (
      <path key={line} d={line} stroke="currentColor" vectorEffect="non-scaling-stroke" />
    ))}
  </svg>
)
