import type { MeasuredLabel } from "../text/Label.ts"
import { formatNumber as n } from "./formatNumber.ts"
import { renderLabel } from "./renderLabel.ts"

/** A label on a piece of ground, so that a line may run through behind it. */
export function renderPlateLabel(
  label: MeasuredLabel,
  x: number,
  y: number,
  attributes = ""
): string {
  if (label.width === 0) return ""
  const width = label.width + 8
  const corner = `x="${n(x - width / 2)}" y="${n(y - label.height / 2)}"`
  const plate = `<rect ${corner} width="${n(width)}" height="${n(label.height)}" rx="3" fill="var(--_g)"/>`
  return plate + renderLabel(label, x, y, attributes)
}
