import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { CanvasExport } from "#shared/service/export.ts"

type SavedCanva = Pick<CanvasRecord, "id" | "version"> & Partial<CanvasRecord>

/** Where a document is open whose file somebody wants. */
export interface ExportTarget {
  readonly chatId: string
  /** Saves what has been typed. Any other status means that nothing had to be saved. */
  readonly flushPendingSave: () => Promise<
    | { readonly status: "saved"; readonly canvas: SavedCanva }
    | { readonly status: "failed" }
    | { readonly status: "unchanged" }
  >
}

export type ExportReference = Omit<CanvasExport, "exportType">

/** The file would lack what somebody has just typed. */
export class CanvaNotSavedError extends Error {
  override readonly name = "CanvaNotSavedError"
  constructor() {
    super("Canvas could not be saved before export")
  }
}

/** The document with the person's last words. Throws where they could not be saved. */
export async function saveBeforeExport<Canva extends SavedCanva>(
  target: ExportTarget,
  canva: Canva
): Promise<Canva> {
  const result = await target.flushPendingSave()
  if (result.status === "failed") throw new CanvaNotSavedError()
  return result.status === "saved" ? { ...canva, ...result.canvas } : canva
}

/** Names the version that holds them to the service. */
export async function resolveExportReference(
  target: ExportTarget,
  canva: SavedCanva
): Promise<ExportReference> {
  const { id, version } = await saveBeforeExport(target, canva)
  return { source: "chat", chatId: target.chatId, canvasId: id, canvasVersion: version }
}
