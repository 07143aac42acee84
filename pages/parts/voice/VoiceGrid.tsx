/*
 * Draws a spectrum as columns of cells, one column for each value, lit symmetrically around the
 * middle row. Each cell's next state depends on its previous one, so the columns are kept in state
 * and advance only when a new spectrum object arrives.
 */
import { useState } from "react"
import { CellComponent } from "./CellComponent.tsx"
import { getCellState, type CellState } from "./getCellState.ts"
import { interpolateGradientColor, type Gradient } from "./gradient.ts"
import type { Spectrum } from "./spectrum.ts"

const sizes = {
  sm: { rows: 5, gap: 1, cell: { binWidth: 2, cellHeight: 2, cornerRadius: 0 } },
  md: { rows: 7, gap: 2, cell: { binWidth: 4, cellHeight: 4, cornerRadius: 1 } }
}

/** Readable on both themes. */
const gradient: Gradient = [
  { position: 0, color: "#67ad98" },
  { position: 0.5, color: "#358b78" },
  { position: 1, color: "#67ad98" }
]
const looks = {
  transition: { color: "#67ad98", opacity: 0.5 },
  inactive: { color: "#888888", opacity: 0.2 },
  inactiveTransitionDurationMs: 200
}

/** A voice as cells that light up from the middle. */
export function VoiceGrid({
  spectrum,
  timeMs,
  size = "md"
}: {
  readonly spectrum: Spectrum
  readonly timeMs: number
  readonly size?: keyof typeof sizes
}) {
  const { rows, gap, cell } = sizes[size]
  const [last, setLast] = useState(() => ({
    spectrum,
    columns: nextColumns([], rows, spectrum, timeMs)
  }))
  // Compared by identity: the same array with a later time leaves the cells as they are, so a fade
  // goes on only while new arrays come.
  const columns =
    last.spectrum === spectrum ? last.columns : nextColumns(last.columns, rows, spectrum, timeMs)
  if (last.spectrum !== spectrum) setLast({ spectrum, columns })
  return (
    <div aria-hidden className="flex empty:hidden" style={{ gap }}>
      {columns.map((cells, column) => (
        // oxlint-disable-next-line react/no-array-index-key -- a column is its place
        <div key={column} className="grid" style={{ gap }}>
          {cells.map(({ color, opacity }, row) => (
            // oxlint-disable-next-line react/no-array-index-key -- and so is a cell
            <CellComponent key={row} {...cell} color={color} opacity={opacity} />
          ))}
        </div>
      ))}
    </div>
  )
}

type Columns = readonly (readonly CellState[])[]

const nextColumns = (columns: Columns, rows: number, spectrum: Spectrum, now: number): Columns =>
  spectrum.map((value, column) => {
    // A single column divides 0 by 0. The NaN matches no stop, which gives the last stop's colour.
    const activeColor = interpolateGradientColor(gradient, column / (spectrum.length - 1))
    return Array.from({ length: rows }, (_, row) => {
      const fromMiddle = Math.abs(row - (rows - 1) / 2)
      // With 5 rows and a value of 0.5, cells up to 1.25 from the middle light up, which are rows
      // 1 to 3. Without the threshold, the middle row would stay lit at 0.
      const isActive = value > 0.05 && fromMiddle <= (value * rows) / 2
      return getCellState(columns[column]?.[row], isActive, now, { ...looks, activeColor })
    })
  })
