import { z } from "zod"
import { canvasRecordSchema } from "../records/canvas/CanvasRecord.ts"
import { procedure, router } from "./procedures.ts"

const canvasListSchema = z.object({ items: z.array(canvasRecordSchema) })

export interface CanvaHandlers {
  readonly all: (chatId: string) => z.input<typeof canvasListSchema>
}

export const canvaRouter = (handlers: CanvaHandlers) =>
  router({
    /** Every version of the documents that stand beside a chat's answers. */
    all: procedure
      .input(z.object({ chatId: z.string() }))
      .output(canvasListSchema)
      .query(({ input }) => handlers.all(input.chatId))
  })
