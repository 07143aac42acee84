/** What the library hands to those who draw shapes of their own. */
export interface ShapeApi {
  /** The pixels of a value on each axis. */
  readonly coord: (value: readonly number[]) => readonly number[]
  readonly size: (value: readonly number[]) => number | readonly number[]
}

export interface ShapeParameters {
  readonly dataIndex: number
  /** Where the plot lies. */
  readonly coordSys: {
    readonly x: number
    readonly y: number
    readonly width: number
    readonly height: number
  }
}

/** How much room a category has on its axis. */
export function getBandSize({ size }: ShapeApi): number {
  const lengths = size([1, 0])
  return Math.abs((typeof lengths === "number" ? lengths : lengths[0]) ?? 0)
}

export interface ShapeRect {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

/** A bar with the thin line that ends it. */
export interface CappedBar {
  readonly body: ShapeRect
  readonly cap: ShapeRect
}

/** The cap lies within the bar, at its upper end. */
export const getCappedBarShapes = (body: ShapeRect): CappedBar => ({
  body,
  cap: { ...body, height: Math.min(1, body.height) }
})

export const drawRect = (shape: ShapeRect, fill: string, opacity = 1) => ({
  type: "rect",
  shape,
  style: { fill, opacity }
})
