import type { EdgeSign } from "../../layered/renderEdges.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import type { Cardinality } from "./parseErDiagram.ts"

/** How many can stand at an end: a bar for one, a crow's foot for many, a ring for none. */
export function cardinalitySign(cardinality: Cardinality): EdgeSign {
  const isMany = cardinality === "zero-or-more" || cardinality === "one-or-more"
  const isOptional = cardinality === "zero-or-one" || cardinality === "zero-or-more"
  const far = isMany ? 15 : 12
  const room = far + 5
  return {
    room,
    render: ({ x, y, directionX, directionY }) => {
      const point = (back: number, side: number) =>
        `${n(x - directionX * back - directionY * side)} ${n(y - directionY * back + directionX * side)}`
      const bar = (back: number) => `M${point(back, -6)}L${point(back, 6)}`
      const nearest = isMany ? `M${point(0, -6)}L${point(10, 0)}L${point(0, 6)}` : bar(7)
      const second = isOptional ? "" : bar(far)
      // The edge itself begins behind the sign, so that it does not bend away under it.
      const stem = `M${point(0, 0)}L${point(room, 0)}`
      const lines = `<path class="tavrin-marker" d="${stem}${nearest}${second}"/>`
      if (!isOptional) return lines
      const [ringX, ringY] = [x - directionX * far, y - directionY * far]
      return `${lines}<circle class="tavrin-marker" cx="${n(ringX)}" cy="${n(ringY)}" r="4" fill="var(--_g)"/>`
    }
  }
}
