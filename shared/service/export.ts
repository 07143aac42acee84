import { z } from "zod"
import { procedure, router } from "./procedures.ts"

const canvasExportSchema = z.object({
  source: z.literal("chat"),
  chatId: z.string(),
  canvasId: z.string(),
  canvasVersion: z.int(),
  /** Such as "docx". */
  exportType: z.string()
})

const exportedFileSchema = z.object({
  /** The file's text; of a workbook its bytes in base64. */
  data: z.string().optional(),
  /** Where the file can be fetched, usually a data address. */
  dataUrl: z.string().optional()
})

export type CanvasExport = z.infer<typeof canvasExportSchema>
export type ExportedFile = z.infer<typeof exportedFileSchema>

export interface ExportHandlers {
  readonly exportMutation: (request: CanvasExport) => Promise<ExportedFile | null>
}

export const exportRouter = (handlers: ExportHandlers) =>
  router({
    /** Writes a document as a file of another kind. */
    exportMutation: procedure
      .input(canvasExportSchema)
      .output(exportedFileSchema.nullable())
      .mutation(({ input }) => handlers.exportMutation(input))
  })
