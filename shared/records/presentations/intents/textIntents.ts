import { z } from "zod"
import {
  alignSchema,
  axisSchema,
  borderChoiceSchema,
  boundsSchema,
  elementTargetSchema,
  fillChoiceSchema,
  tableRegionSchema,
  textFormatPatchSchema,
  textFramePatchSchema
} from "../choices.ts"
import { shapeStyleIntent } from "./shapeIntents.ts"

const target = elementTargetSchema

/** A paragraph, or the first of several that are edited as one text. */
const paragraphTargetSchema = elementTargetSchema.extend({ paragraphId: z.string() })

/** Ends a paragraph in a text, as one character. */
export const PARAGRAPH_BREAK = "\n"
/** Begins a new line in the same paragraph. */
export const LINE_BREAK = "\v"

const draftRunSchema = z.object({
  /** The run that the piece comes from: it keeps that one's format, link and language. */
  fromRunIndex: z.int().nonnegative(),
  text: z.string(),
  patch: textFormatPatchSchema.optional()
})
export type DraftRunRecord = z.infer<typeof draftRunSchema>

/** What it lacks stays as it is. */
const formatFields = {
  align: alignSchema.optional(),
  bulleted: z.boolean().optional(),
  patch: textFormatPatchSchema.optional()
}

const formatElementIntent = z.object({
  kind: z.literal("text.formatElement"),
  target,
  ...formatFields
})
const formatCellsIntent = z.object({
  kind: z.literal("table.formatCells"),
  target,
  cellIds: z.array(z.string()).min(1),
  ...formatFields,
  fill: fillChoiceSchema.optional()
})

/** Several elements get a look in one step. */
export const formatIntents = [
  z.object({
    kind: z.literal("elements.format"),
    changes: z
      .array(
        z.discriminatedUnion("kind", [shapeStyleIntent, formatElementIntent, formatCellsIntent])
      )
      .min(1)
  })
] as const

export const textIntents = [
  z.object({
    kind: z.literal("text.replaceRuns"),
    target: paragraphTargetSchema,
    /** How many paragraphs of the element the runs replace. */
    paragraphCount: z.int().positive(),
    /** What they said when the text was begun. Where others stand by now, nothing happens to them. */
    before: z.string().optional(),
    /** The whole text in its order, breaks included. Null keeps it and changes the alignment alone. */
    runs: z.array(draftRunSchema).nullable(),
    align: alignSchema.optional()
  }),
  /** The first text of a paragraph without any. */
  z.object({
    kind: z.literal("text.seedParagraph"),
    target: paragraphTargetSchema,
    text: z.string(),
    align: alignSchema.optional()
  }),
  z.object({ kind: z.literal("text.setFrame"), target, patch: textFramePatchSchema }),
  formatElementIntent,
  z.object({
    kind: z.literal("text.role"),
    target,
    /** Which text of the layout it takes its look from; "none" for a text box of its own. */
    role: z.enum(["title", "subTitle", "body", "none"])
  })
] as const

const size = z.number().positive()

export const tableIntents = [
  z.object({
    kind: z.literal("table.add"),
    slideId: z.string(),
    bounds: boundsSchema,
    size: z.object({ rows: z.int().positive(), columns: z.int().positive() })
  }),
  formatCellsIntent,
  /** All tracks of an axis, or none of it. */
  z.object({
    kind: z.literal("table.resize"),
    target,
    columns: z.array(size).optional(),
    rows: z.array(size).optional()
  }),
  /** The new track takes the place `index`. */
  z.object({ kind: z.literal("table.insert"), target, axis: axisSchema, index: z.int().min(0) }),
  z.object({ kind: z.literal("table.delete"), target, axis: axisSchema, index: z.int().min(0) }),
  z.object({
    kind: z.literal("table.borders"),
    target,
    region: tableRegionSchema,
    lines: z.enum([
      "all",
      "inner",
      "outer",
      "horizontal",
      "vertical",
      "top",
      "bottom",
      "left",
      "right"
    ]),
    /** Null takes the lines away. */
    border: borderChoiceSchema.nullable()
  })
] as const
