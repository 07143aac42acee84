interface LinePreviewProps {
  /** Lengths of dashes and gaps, in widths of the line. None for one without gaps. */
  readonly dashes: readonly number[]
  readonly width: number
}

export const LinePreview = ({ dashes, width }: LinePreviewProps) => (
  <svg viewBox="0 0 16 12" width="16" height="12" aria-hidden>
    <line
      x1="0"
      y1="6"
      x2="16"
      y2="6"
      stroke="currentColor"
      strokeWidth={width}
      strokeDasharray={
        dashes.length > 0 ? dashes.map((length) => length * width).join(" ") : undefined
      }
    />
  </svg>
)
