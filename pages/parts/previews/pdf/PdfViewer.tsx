import { useState } from "react"
import { PdfFileViewer, type PdfFileViewerProps } from "./PdfFileViewer.tsx"

/** Shows a PDF. Each new file begins at its first page, in its own zoom. */
export function PdfViewer({ file, ...props }: PdfFileViewerProps) {
  const [given, setGiven] = useState({ file, count: 0 })
  if (given.file !== file) setGiven({ file, count: given.count + 1 })
  return <PdfFileViewer key={given.count} {...props} file={given.file} />
}
