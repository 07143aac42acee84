import { formatNumber as n } from "./formatNumber.ts"

/** How far an arrow reaches back from its tip. */
export const arrowLength = 9

/** The sign at an edge's end. The direction is the unit vector in which the edge runs into its tip. */
export function renderEdgeMarker(
  kind: string,
  tipX: number,
  tipY: number,
  directionX: number,
  directionY: number,
  fill: string,
  stroke = "none"
): string {
  const look = `class="tavrin-marker" fill="${fill}" stroke="${stroke}"`
  const [normalX, normalY] = [-directionY, directionX]
  switch (kind) {
    case "arrow_point": {
      const x = tipX - directionX * arrowLength
      const y = tipY - directionY * arrowLength
      const half = 0.42 * arrowLength
      const corner = (side: number) =>
        `${n(x + side * half * normalX)} ${n(y + side * half * normalY)}`
      return `<path ${look} d="M${n(tipX)} ${n(tipY)}L${corner(1)}L${corner(-1)}Z"/>`
    }
    case "arrow_circle": {
      const [x, y] = [tipX - 4 * directionX, tipY - 4 * directionY]
      return `<circle ${look} cx="${n(x)}" cy="${n(y)}" r="3.5"/>`
    }
    case "arrow_cross": {
      const [x, y] = [tipX - 4 * directionX, tipY - 4 * directionY]
      const stroke = (sign: number) => {
        const [dx, dy] = [3.5 * (directionX + sign * normalX), 3.5 * (directionY + sign * normalY)]
        return `M${n(x - dx)} ${n(y - dy)}L${n(x + dx)} ${n(y + dy)}`
      }
      return `<path class="tavrin-marker" d="${stroke(1)}${stroke(-1)}"/>`
    }
  }
  return ""
}
