/** Column and row of each square, in a grid of eight by eight. */
const cells = [
  [3, 1],
  [2, 2],
  [3, 2],
  [4, 2],
  [1, 3],
  [3, 3],
  [5, 3],
  [3, 4],
  [3, 5],
  [3, 6]
] as const

const path = cells.map(([column, row]) => `M${column * 3 + 1.5} ${row * 3}h3v3h-3z`).join("")

export interface SivoArrowUpProps {
  readonly size?: number | string | undefined
  readonly className?: string | undefined
}

/** Points to where something is about to be sent. */
export const SivoArrowUp = ({ size = 28, ...svgProps }: SivoArrowUpProps) => (
  <svg aria-hidden viewBox="0 0 24 24" width={size} height={size} fill="currentColor" {...svgProps}>
    <path d={path} />
  </svg>
)
