/*
 * Zod schemas for the edits of shapes, pictures, tied lines and pasted elements on a slide. Each
 * one has a literal `kind` of its own, so the two exported lists can serve as branches of a union
 * told apart by that field. Only the form of the data is checked: an id that stands for nothing in
 * the deck still parses.
 */
import { z } from "zod"
import {
  arrowsSchema,
  boundsSchema,
  cropSchema,
  elementTargetSchema,
  pictureSchema,
  pointSchema,
  shapeStylePatchSchema
} from "../choices.ts"
import { elementClipboardSchema } from "../clipboards.ts"

const target = elementTargetSchema
const slideId = z.string()

const lineEndsSchema = z.object({ start: pointSchema, end: pointSchema })
/**
 * A `siteIndex` of 0 is the lowest that passes, and there is no upper limit here.
 */
const connectionSchema = z.object({ elementId: z.string(), siteIndex: z.int().nonnegative() })
/** An end without one is glued to nothing. */
const lineConnectionsSchema = z.object({
  start: connectionSchema.optional(),
  end: connectionSchema.optional()
})

/**
 * Also a branch of `elements.format` in textIntents.ts, so a change to it changes both edits.
 */
export const shapeStyleIntent = z.object({
  kind: z.literal("shape.style"),
  target,
  patch: shapeStylePatchSchema
})

/**
 * `as const` keeps the list a tuple, so each schema's own type is still known to a union built
 * from it. An empty `transforms` or `targets` fails to parse.
 */
export const shapeIntents = [
  /** `shape` is the name of a preset, such as "roundRect". */
  z.object({ kind: z.literal("shape.add"), slideId, bounds: boundsSchema, shape: z.string() }),
  z.object({ kind: z.literal("shape.addTextBox"), slideId, bounds: boundsSchema }),
  z.object({
    kind: z.literal("shape.transform"),
    transforms: z
      .array(
        z.object({
          target,
          transform: boundsSchema,
          /** Only for a turn: a shape keeps its own otherwise. */
          rotation: z.number().optional()
        })
      )
      .min(1)
  }),
  shapeStyleIntent,
  z.object({
    kind: z.literal("shape.order"),
    target,
    order: z.enum(["front", "forward", "backward", "back"])
  }),
  z.object({ kind: z.literal("shape.delete"), targets: z.array(target).min(1) }),
  z.object({ kind: z.literal("shape.deleteEmptyTextBox"), target }),
  z.object({
    kind: z.literal("image.add"),
    slideId,
    picture: pictureSchema,
    bounds: boundsSchema,
    crop: cropSchema.optional()
  }),
  /** Another picture in the place of one, with its size, its effects and its order. */
  z.object({ kind: z.literal("image.replace"), target, picture: pictureSchema, crop: cropSchema }),
  z.object({
    kind: z.literal("elements.paste"),
    slideId,
    clipboard: elementClipboardSchema,
    offset: pointSchema
  })
] as const

/**
 * `connections` may be `{}` for a line glued to nothing, but leaving the field out fails to parse.
 */
export const lineIntents = [
  z.object({
    kind: z.literal("connector.add"),
    slideId,
    shape: z.string(),
    ends: lineEndsSchema,
    connections: lineConnectionsSchema,
    arrows: arrowsSchema.optional()
  }),
  z.object({
    kind: z.literal("connector.setEnds"),
    target,
    ends: lineEndsSchema,
    connections: lineConnectionsSchema
  }),
  z.object({ kind: z.literal("diagram.addLabel"), slideId, elementId: z.string() }),
  z.object({
    kind: z.literal("diagram.reconnect"),
    target,
    end: z.enum(["from", "to"]),
    nodeElementId: z.string(),
    point: pointSchema
  })
] as const
