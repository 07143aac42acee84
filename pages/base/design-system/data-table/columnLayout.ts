/*
 * Works out column widths from their sizings alone. `flexible` builds a checked sizing, and
 * `getFixedColumnLayout` turns a list of them into a style for the table and a width for each
 * column. It sums up pixels and weights first, since the share and the minimum of every flexible
 * column depend on the total weight.
 */
import type { CSSProperties } from "react"

/** In pixels. */
interface PixelSizing {
  readonly kind: "pixel"
  readonly width: number
}

interface FlexibleSizing {
  readonly kind: "flexible"
  /** The column's share of the room that the pixel columns leave. */
  readonly weight: number
  /** In pixels. */
  readonly minWidth: number
}

export type ColumnSizing = PixelSizing | FlexibleSizing

interface FlexibleOptions {
  readonly minWidth: number
}

/**
 * Stands in for a column that has no sizing.
 */
const UNSIZED_COLUMN: ColumnSizing = { kind: "flexible", weight: 1, minWidth: 120 }

export function flexible(weight: number, options: FlexibleOptions): FlexibleSizing
export function flexible(options: FlexibleOptions): FlexibleSizing
export function flexible(
  first: number | FlexibleOptions,
  second?: FlexibleOptions
): FlexibleSizing {
  // With options alone the weight is 1.
  const [weight, options] = typeof first === "number" ? [first, second] : [1, first]
  if (!Number.isFinite(weight) || weight <= 0) {
    throw new RangeError("Column weight must be finite and positive")
  }
  // Missing options become NaN, which fails the check below instead of passing as a width. A
  // minimum of 0 is allowed.
  const minWidth = options?.minWidth ?? Number.NaN
  if (!Number.isFinite(minWidth) || minWidth < 0) {
    throw new RangeError("Column minimum width must be finite and nonnegative")
  }
  return { kind: "flexible", weight, minWidth }
}

export interface ColumnLayout {
  readonly tableStyle: Pick<CSSProperties, "minWidth" | "width">
  /** Pixels, or a percentage as text. */
  readonly columnWidths: readonly (number | string)[]
}

/** The widths of all columns, without a look at what stands in them. */
export function getFixedColumnLayout(sizing: readonly (ColumnSizing | undefined)[]): ColumnLayout {
  const columns = sizing.map((column) => column ?? UNSIZED_COLUMN)
  let pixelWidth = 0
  let totalWeight = 0
  for (const column of columns) {
    if (column.kind === "pixel") pixelWidth += column.width
    else totalWeight += column.weight
  }
  let flexibleMinimum = 0
  for (const column of columns) {
    if (column.kind === "pixel") continue
    // The flexible room at which this column's share reaches its minimum: weight 2 of 3 with a
    // minimum of 120 needs 180. The largest of these needs, not their sum, satisfies all columns.
    // A weight of 0 would divide by zero, which `flexible` rules out.
    const needed = Math.ceil((column.minWidth * totalWeight) / column.weight)
    flexibleMinimum = Math.max(flexibleMinimum, needed)
  }
  // False for an empty list too, which then gets no fixed width. With any flexible column the
  // width also stays open, and only `minWidth` binds the table.
  const hasOnlyPixels = totalWeight === 0 && pixelWidth > 0
  return {
    tableStyle: {
      minWidth: pixelWidth + flexibleMinimum,
      width: hasOnlyPixels ? pixelWidth : undefined
    },
    columnWidths: columns.map((column) =>
      column.kind === "pixel"
        ? column.width
        : `${Number(((column.weight / totalWeight) * 100).toFixed(4))}%`
    )
  }
}
