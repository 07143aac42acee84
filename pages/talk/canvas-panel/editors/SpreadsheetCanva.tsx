import { useMemo } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { getSpreadsheetWorkbookBase64 } from "../../../documents/canvas-records/index.ts"
import { LateSpreadsheetViewer } from "../../../editors/workbook/index.ts"
import { CanvaFileCard } from "./CanvaFileCard.tsx"

interface SpreadsheetCanvaProps {
  readonly canva: CanvasRecord
  readonly label: string
  readonly isWriting: boolean
}

/** A workbook in its grid. Its file can be taken along where the grid can't show it. */
export function SpreadsheetCanva({ canva, label, isWriting }: SpreadsheetCanvaProps) {
  const contentBase64 = isWriting ? undefined : getSpreadsheetWorkbookBase64(canva.folder)
  const file = useMemo(
    () => (contentBase64 === undefined ? null : { name: label, contentBase64 }),
    [contentBase64, label]
  )
  const card = <CanvaFileCard canva={canva} />
  return file ? <LateSpreadsheetViewer file={file} otherWays={card} /> : card
}
