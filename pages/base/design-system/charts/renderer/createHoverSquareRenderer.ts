import type { CustomSeriesOption } from "echarts/charts"

export const HOVER_SQUARE_SIZE = 10

/** What the values of an item cannot say. */
export interface HoverSquare {
  readonly fillColor: string
  readonly strokeColor: string
  readonly opacity: number
}

const toHalfPixel = (value: number): number => Math.floor(value) + 0.5

/** Draws squares that are seen only while their point is. */
export function createHoverSquareRenderer(
  squares: readonly (Partial<HoverSquare> | undefined)[]
): NonNullable<CustomSeriesOption["renderItem"]> {
  return (params, api) => {
    const [x, y] = [api.value(0), Number(api.value(1))]
    const { fillColor, strokeColor, opacity } = squares[params.dataIndex] ?? {}
    if (!Number.isFinite(y) || typeof opacity !== "number") return null
    if (typeof fillColor !== "string" || typeof strokeColor !== "string") return null
    const [pixelX, pixelY] = api.coord([x, y])
    if (pixelX === undefined || pixelY === undefined) return null
    const half = HOVER_SQUARE_SIZE / 2
    const colors = { fill: fillColor, stroke: strokeColor }
    return {
      type: "rect",
      shape: {
        x: toHalfPixel(pixelX) - half,
        y: toHalfPixel(pixelY) - half,
        width: HOVER_SQUARE_SIZE,
        height: HOVER_SQUARE_SIZE
      },
      style: { ...colors, lineWidth: 1, opacity: 0 },
      // Colours that are not named again would come out lighter.
      emphasis: { style: { ...colors, opacity } }
    }
  }
}
