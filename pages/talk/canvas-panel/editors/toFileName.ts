import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { getExportTypes } from "../../../documents/canvas-export/index.ts"
import { getCanvaContent } from "../../../documents/canvas-records/index.ts"

const extensions: Readonly<Record<string, string>> = {
  "text/markdown": "md",
  "text/html": "html",
  "image/svg+xml": "svg",
  mermaid: "mmd",
  react: "jsx"
}

/** A name that tells code editors the language. The same for a draft and what becomes of it. */
export function toFileName(canva: Pick<CanvasRecord, "type" | "content" | "options">): string {
  const { language } = getCanvaContent(canva)
  const [item] = language ? getExportTypes({ canvaType: "code", language }) : []
  return `document.${extensions[canva.type] ?? item?.extension ?? "txt"}`
}
