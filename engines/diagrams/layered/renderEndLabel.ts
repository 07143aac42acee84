import { renderLabel } from "../svg/renderLabel.ts"
import type { MeasuredLabel } from "../text/Label.ts"
import type { EdgeEnd } from "./writeEdgePath.ts"

/** Other edges may run past, so the letters keep a little ground around them. */
const look = ' fill="var(--_m)" stroke="var(--_g)" stroke-width="4" paint-order="stroke"'

/** A short text beside an edge where it meets its node, such as "1..n". */
export function renderEndLabel(label: MeasuredLabel, end: EdgeEnd, room: number): string {
  const { x, y, directionX, directionY } = end
  const [across, along] = [label.width / 2 + 6, label.height / 2 + room]
  return directionX === 0
    ? renderLabel(label, x + across, y - directionY * along, look)
    : renderLabel(label, x - directionX * (label.width / 2 + room), y - label.height / 2 - 2, look)
}
