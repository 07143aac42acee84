import type { BarMetrics } from "../fonts/DeviceFont.ts"

/** In device pixels. */
export interface DecorationBar {
  readonly left: number
  readonly right: number
  readonly top: number
  readonly bottom: number
}

/** The lines under and through a run, between the pixels as GDI places them. */
export function fractionalBars(
  metrics: BarMetrics,
  run: { readonly underline: boolean; readonly strikeOut: boolean },
  start: number,
  baseline: number,
  total: number
): readonly DecorationBar[] {
  const bar = (position: number, thickness: number): DecorationBar => {
    const rows = Math.max(1, Math.round(thickness))
    const middle = baseline - position - (rows - 1) / 2
    const top = raiseTo(4, Math.floor(middle * 512 + 1e-7) / 512)
    const end = start + total
    return rows === 1
      ? { left: start + 0.3, right: end + 0.8, top, bottom: top + 1 }
      : { left: raiseTo(8, start + 0.5), right: raiseTo(8, end + 0.5), top, bottom: top + rows }
  }
  return [
    ...(run.underline ? [bar(metrics.underlinePosition, metrics.underlineThickness)] : []),
    ...(run.strikeOut ? [bar(metrics.strikeoutPosition, metrics.strikeoutThickness)] : [])
  ]
}

/** The next whole part of a pixel; what is one but for rounding stays. */
function raiseTo(parts: number, value: number): number {
  return Math.ceil(value * parts - 1e-9 * parts) / parts
}
