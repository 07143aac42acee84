import { z } from "zod"

// What people choose for shapes, texts and tables. Lengths are in slide units (the pixels of a slide), sizes of
// fonts and lines in points, angles in degrees.

export const pointSchema = z.object({ x: z.number(), y: z.number() })
export type SlidePoint = z.infer<typeof pointSchema>

export const boundsSchema = pointSchema.extend({
  width: z.number().nonnegative(),
  height: z.number().nonnegative()
})
export type SlideBounds = z.infer<typeof boundsSchema>

const alpha = z.number().min(0).max(1).optional()

/** One of its own, or one that follows the theme, such as "accent1". 1 is opaque, which needs no word. */
export const colorChoiceSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("srgb"), hex: z.string().regex(/^[\da-f]{6}$/i), alpha }),
  z.object({ kind: z.literal("scheme"), scheme: z.string(), alpha })
])
export type ColorChoice = z.infer<typeof colorChoiceSchema>

export const fillChoiceSchema = z.discriminatedUnion("kind", [
  z.object({ kind: z.literal("none") }),
  z.object({ kind: z.literal("solid"), color: colorChoiceSchema })
])
export type FillChoice = z.infer<typeof fillChoiceSchema>

export const dashSchema = z.enum([
  "solid",
  "dot",
  "dash",
  "lgDash",
  "dashDot",
  "lgDashDot",
  "lgDashDotDot",
  "sysDash",
  "sysDot",
  "sysDashDot",
  "sysDashDotDot"
])
export type DashChoice = z.infer<typeof dashSchema>

/** A line of a table. */
export const borderChoiceSchema = z.object({
  color: colorChoiceSchema,
  width: z.number().positive(),
  dash: dashSchema
})
export type BorderChoice = z.infer<typeof borderChoiceSchema>

/** Which ends of a line have an arrowhead. */
export const arrowsSchema = z.object({ start: z.boolean().optional(), end: z.boolean().optional() })

/** Of all patches: what it lacks stays as it is. */
export const shapeStylePatchSchema = z.object({
  fill: fillChoiceSchema.optional(),
  outline: fillChoiceSchema.optional(),
  outlineDash: dashSchema.optional(),
  outlineWidth: z.number().positive().optional(),
  arrows: arrowsSchema.optional(),
  cornerRadius: z.number().nonnegative().optional()
})

export const textFormatPatchSchema = z.object({
  bold: z.boolean().optional(),
  italic: z.boolean().optional(),
  underline: z.boolean().optional(),
  color: colorChoiceSchema.optional(),
  fontSize: z.number().positive().optional(),
  /** A family's name, or "+mj-lt" and "+mn-lt" for those of the theme. */
  typeface: z.string().min(1).optional()
})
export type TextFormatPatch = z.infer<typeof textFormatPatchSchema>

export const alignSchema = z.enum(["left", "center", "right", "justify"])
export type TextAlignChoice = z.infer<typeof alignSchema>

/** How a text stands in its box. */
export const textFramePatchSchema = z.object({
  anchor: z.enum(["top", "middle", "bottom"]).optional(),
  /** Whether the text shrinks to its box, the box grows with its text, or neither. */
  autoFit: z.enum(["shrinkText", "growBox", "none"]).optional(),
  wraps: z.boolean().optional()
})
export type TextFramePatch = z.infer<typeof textFramePatchSchema>

/** What is cut off at each side, as a share of the picture: 0.25 is a quarter. */
export const cropSchema = z.object({
  left: z.number(),
  top: z.number(),
  right: z.number(),
  bottom: z.number()
})
export type PictureCrop = z.infer<typeof cropSchema>

export const pictureSchema = z.object({ bytes: z.instanceof(Uint8Array), name: z.string() })

export const axisSchema = z.enum(["row", "column"])

/** Tracks that something covers: `to` is the first one behind it. */
const trackRangeSchema = z.object({ from: z.int().nonnegative(), to: z.int().nonnegative() })
export const tableRegionSchema = z.object({ column: trackRangeSchema, row: trackRangeSchema })
export type TableRegion = z.infer<typeof tableRegionSchema>

/** An element of a slide. `slideNumber` tells people where it was; the slide is found by its id. */
export const elementTargetSchema = z.object({
  slideId: z.string(),
  elementId: z.string(),
  slideNumber: z.int().positive()
})
export type ElementTarget = z.infer<typeof elementTargetSchema>
