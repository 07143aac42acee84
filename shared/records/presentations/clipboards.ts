import { z } from "zod"
import { boundsSchema } from "./choices.ts"

// They come out of the system's clipboard, where anybody may have put them.

const copiedRelationshipSchema = z.discriminatedUnion("kind", [
  z.object({
    kind: z.literal("external"),
    id: z.string(),
    type: z.string(),
    target: z.string()
  }),
  z.object({
    kind: z.literal("image"),
    id: z.string(),
    contentType: z.string(),
    /** In lower case, without its dot. */
    extension: z.string(),
    bytes: z.custom<Uint8Array>((value) => value instanceof Uint8Array)
  })
])

export const elementClipboardSchema = z.object({
  /** Each drawing's XML, with the namespaces that it needs. */
  elements: z.array(z.object({ bounds: boundsSchema, xml: z.string() })).min(1),
  relationships: z.array(copiedRelationshipSchema).readonly(),
  tableStyles: z.array(z.string()).readonly()
})
export type ElementClipboard = z.infer<typeof elementClipboardSchema>

/** Where a placeholder lay that took its place from a layout which the other deck may lack. In the file's units. */
const placeholderPositionSchema = z.object({
  shapeId: z.string(),
  offsetX: z.number(),
  offsetY: z.number(),
  width: z.number().nonnegative(),
  height: z.number().nonnegative(),
  rotation: z.number().optional(),
  flipHorizontal: z.boolean().optional(),
  flipVertical: z.boolean().optional()
})

export const slideClipboardSchema = z.object({
  xml: z.string(),
  relationships: z.array(copiedRelationshipSchema).readonly(),
  tableStyles: z.array(z.string()).readonly(),
  placeholderPositions: z.array(placeholderPositionSchema).readonly(),
  layout: z.object({
    partPath: z.string(),
    name: z.string().optional(),
    type: z.string().optional()
  })
})
export type SlideClipboard = z.infer<typeof slideClipboardSchema>
