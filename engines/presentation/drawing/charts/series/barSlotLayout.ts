import type { RendererChart } from "../../model/RendererChart.ts"

/** Where the bars of one category lie in its band, in pixels. */
export interface BarSlot {
  readonly offset: number
  readonly size: number
  /** From one series' bar to the next. */
  readonly step: number
}

const DEFAULT_GAP_WIDTH = 150

export function barSlotLayout(
  { series, barLayout = {} }: Pick<RendererChart, "series" | "barLayout">,
  slot: number
): BarSlot {
  const gap = clamp(barLayout.gapWidth ?? DEFAULT_GAP_WIDTH, 0, 500) / 100
  if (barLayout.grouping) {
    const size = slot / (1 + gap)
    return { offset: (gap * size) / 2, size, step: 0 }
  }
  const shared = clamp(barLayout.overlap ?? 0, -100, 100) / 100
  const size = slot / (series.length - (series.length - 1) * shared + gap)
  return { offset: (gap * size) / 2, size, step: size * (1 - shared) }
}

const clamp = (value: number, min: number, max: number): number =>
  Math.min(max, Math.max(min, value))
