import { getCappedBarShapes, type CappedBar } from "../renderer/shapeApi.ts"

/** In pixels. */
export interface StockVolumeBand {
  readonly categoryCenter: number
  readonly bandSize: number
  readonly basePosition: number
  readonly valuePosition: number
}

/** Volumes rise from the base. Nothing for a day without any. */
export function getStockVolumeShapes({
  categoryCenter,
  bandSize,
  basePosition,
  valuePosition
}: StockVolumeBand): CappedBar | undefined {
  const height = basePosition - valuePosition
  if (bandSize <= 0 || height <= 0) return undefined
  const width = bandSize * BODY_SHARE
  return getCappedBarShapes({ x: categoryCenter - width / 2, y: valuePosition, width, height })
}

/** Of the room of a period, what its candle or bar fills. */
export const BODY_SHARE = 0.6

export interface StockPalette {
  readonly upBodyColor?: string | undefined
  readonly upCapColor?: string | undefined
  readonly downBodyColor?: string | undefined
  readonly downCapColor?: string | undefined
  readonly hoverColor?: string | undefined
}

export interface DirectionColors {
  readonly bodyColor: string
  readonly capColor: string
  readonly hoverColor: string
}

/** Nothing when the page lacks one of them: a shape half in the library's colours would say something else. */
export function getDirectionColors(
  palette: StockPalette,
  isUp: boolean
): DirectionColors | undefined {
  const bodyColor = isUp ? palette.upBodyColor : palette.downBodyColor
  const capColor = isUp ? palette.upCapColor : palette.downCapColor
  const { hoverColor } = palette
  return bodyColor && capColor && hoverColor ? { bodyColor, capColor, hoverColor } : undefined
}
