import { round } from "../../markup/round.ts"

interface PlacedBox {
  readonly x?: number
  readonly y?: number
  readonly width: number
  readonly height: number
}

/**
 * The attributes that run a linear gradient through a box: its start and end touch the corners that lie
 * farthest back and ahead. The angle is in degrees, clockwise from the right.
 */
export function gradientVector({ x = 0, y = 0, width, height }: PlacedBox, angle: number): string {
  const radians = (angle * Math.PI) / 180
  const cos = Math.cos(radians)
  const sin = Math.sin(radians)
  const reach = (Math.abs(width * cos) + Math.abs(height * sin)) / 2
  const centreX = x + width / 2
  const centreY = y + height / 2
  return [
    'gradientUnits="userSpaceOnUse"',
    `x1="${round(centreX - reach * cos)}"`,
    `y1="${round(centreY - reach * sin)}"`,
    `x2="${round(centreX + reach * cos)}"`,
    `y2="${round(centreY + reach * sin)}"`
  ].join(" ")
}
