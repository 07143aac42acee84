import type { IconComponent } from "../../base/design-system/index.ts"

/** The strokes of the letter, in a square of five. */
const strokes = [
  { x: 0, y: 0, width: 1, height: 5 },
  { x: 1, y: 1, width: 1, height: 1 },
  { x: 2, y: 2, width: 1, height: 1 },
  { x: 3, y: 1, width: 1, height: 1 },
  { x: 4, y: 0, width: 1, height: 5 }
]

/** The maker's mark. */
export const QuorvelM: IconComponent = ({ className }) => (
  <svg aria-hidden viewBox="0 0 5 5" fill="currentColor" className={className}>
    {strokes.map((stroke) => (
      <rect key={`${stroke.x} ${stroke.y}`} {...stroke} />
    ))}
  </svg>
)
