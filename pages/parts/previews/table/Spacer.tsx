export interface SpacerProps {
  /** In pixels. */
  readonly height: number
  readonly columnCount: number
}

/** Takes the place of the rows that are not drawn. */
export function Spacer({ height, columnCount }: SpacerProps) {
  return (
    <tr aria-hidden style={{ height }}>
      <td colSpan={columnCount} className="p-0" />
    </tr>
  )
}
