import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import type { CanvasExport } from "#shared/service/export.ts"
import type { FileMaking } from "./createCanvaFile.ts"

type SavedCanva = Pick<CanvasRecord, "id" | "version">

/** Where a document is open whose file somebody wants. */
export interface ExportTarget {
  readonly chatId: string
  /** Saves what has been typed, "unchanged" if that is nothing. Absent where nobody types. */
  readonly flushPendingSave?: () => Promise<
    | { readonly status: "saved"; readonly canvas: SavedCanva }
    | { readonly status: "failed" }
    | { readonly status: "unchanged" }
  >
  /** Gives the file of an open deck, with all that was changed in it. */
  readonly readDeck?: FileMaking["readDeck"]
}

export type ExportReference = Omit<CanvasExport, "exportType">

/** Names the version that holds the person's last words to the service. Throws where they could not be saved. */
export async function resolveExportReference(
  { chatId, flushPendingSave }: ExportTarget,
  canva: SavedCanva
): Promise<ExportReference> {
  const result = await flushPendingSave?.()
  // The file would lack what somebody has just typed.
  if (result?.status === "failed") throw new Error("Canvas could not be saved before export")
  const { id, version } = result?.status === "saved" ? result.canvas : canva
  return { source: "chat", chatId, canvasId: id, canvasVersion: version }
}
