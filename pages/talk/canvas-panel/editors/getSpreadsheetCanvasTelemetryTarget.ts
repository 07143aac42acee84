import { isSpreadsheetCanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"

export interface SpreadsheetCanvasTelemetryTarget {
  readonly canvasId: string
  readonly canvasName: string
  readonly canvasVersion: number
  readonly chatId: string
  /** The answer that a workbook goes back to, however often it was changed since. */
  readonly assistantMessageId: string | null
  readonly assistantMessageVersion: number | null
}

/** Names a workbook in usage events. Null for anything else. */
export function getSpreadsheetCanvasTelemetryTarget(
  canvas: CanvasRecord | undefined,
  canvases: readonly CanvasRecord[]
): SpreadsheetCanvasTelemetryTarget | null {
  if (canvas?.type !== "spreadsheet" || !isSpreadsheetCanvasFolder(canvas.folder)) return null
  const { id, version } = getAssistantMessage(canvas, canvases)
  return {
    canvasId: canvas.id,
    canvasName: canvas.identifier,
    canvasVersion: canvas.version,
    chatId: canvas.chatId,
    assistantMessageId: id,
    assistantMessageVersion: version
  }
}

/** Goes from version to version until one was made by a message. */
function getAssistantMessage(canvas: CanvasRecord, canvases: readonly CanvasRecord[]) {
  const visited = new Set<CanvasRecord>()
  let current: CanvasRecord | undefined = canvas
  while (current && !visited.has(current)) {
    if (current.messageId !== null) {
      return { id: current.messageId, version: current.messageVersion }
    }
    visited.add(current)
    current = findParent(current, canvases)
  }
  return { id: null, version: null }
}

const findParent = (
  { parentId, parentVersion }: CanvasRecord,
  canvases: readonly CanvasRecord[]
): CanvasRecord | undefined =>
  canvases.find(({ id, version }) => id === parentId && version === parentVersion)
