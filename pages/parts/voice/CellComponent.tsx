/**
 * Draws one cell as a plain box without state of its own. Size, colour and opacity arrive as props
 * and go into inline styles, as they are computed while running.
 */
export interface CellComponentProps {
  /** In pixels, like the others. */
  readonly binWidth: number
  readonly cellHeight: number
  readonly cornerRadius: number
  readonly color: string
  readonly opacity: number
}

export function CellComponent(cell: CellComponentProps) {
  const { binWidth, cellHeight, cornerRadius, color, opacity } = cell
  return (
    <div
      className="will-change-[opacity,background-color]"
      style={{
        width: binWidth,
        height: cellHeight,
        borderRadius: cornerRadius,
        backgroundColor: color,
        opacity
      }}
    />
  )
}
