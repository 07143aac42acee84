import { z } from "zod"
import { createRectangularMatrixSchema, validateMatrixBounds } from "./matrixSchema.ts"
import { isSpreadsheetErrorCode } from "./spreadsheetErrors.ts"

// What people change in a workbook. Rows and columns count from 0, and ranges include both ends.

const index = z.int().nonnegative()

const rangeSchema = z.object({
  startRow: index,
  startColumn: index,
  endRow: index,
  endColumn: index
})
export type SpreadsheetRange = z.infer<typeof rangeSchema>

/** Six hexadecimal digits in upper case after a number sign. */
const colorSchema = z.string().regex(/^#[\dA-F]{6}$/)

export const SPREADSHEET_BORDER_STYLES = [
  "thin",
  "hair",
  "dotted",
  "dashed",
  "dashDot",
  "dashDotDot",
  "double",
  "medium",
  "mediumDashed",
  "mediumDashDot",
  "mediumDashDotDot",
  "slantDashDot",
  "thick"
] as const
export type SpreadsheetBorderStyle = (typeof SPREADSHEET_BORDER_STYLES)[number]

const borderSideSchema = z.object({
  style: z.enum(SPREADSHEET_BORDER_STYLES),
  color: colorSchema
})
export type SpreadsheetBorderSide = z.infer<typeof borderSideSchema>

/** A side that is absent has no line. */
const borderSchema = z.object({
  top: borderSideSchema.optional(),
  right: borderSideSchema.optional(),
  bottom: borderSideSchema.optional(),
  left: borderSideSchema.optional(),
  /** From the top left to the bottom right. */
  diagonalDown: borderSideSchema.optional(),
  /** From the bottom left to the top right. */
  diagonalUp: borderSideSchema.optional()
})
export type SpreadsheetCellBorder = z.infer<typeof borderSchema>

/** An absent field leaves its property as it was; null takes it away. */
const cellStyleSchema = z.object({
  backgroundColor: colorSchema.nullish(),
  bold: z.boolean().nullish(),
  border: borderSchema.nullish(),
  fontColor: colorSchema.nullish(),
  fontFamily: z.string().nullish(),
  fontSize: z.number().positive().nullish(),
  horizontalAlign: z
    .enum(["left", "center", "right", "justify", "fill", "centerContinuous", "distributed"])
    .nullish(),
  italic: z.boolean().nullish(),
  numberFormat: z.string().nullish(),
  shrinkToFit: z.boolean().nullish(),
  strikethrough: z.boolean().nullish(),
  underline: z.boolean().nullish(),
  verticalAlign: z.enum(["top", "middle", "bottom", "justify", "distributed"]).nullish(),
  wrapText: z.boolean().nullish()
})
export type SpreadsheetCellStyle = z.infer<typeof cellStyleSchema>

const textRunStyleSchema = z.object({
  bold: z.boolean().optional(),
  italic: z.boolean().optional(),
  strike: z.boolean().optional(),
  underline: z.boolean().optional(),
  fontColor: colorSchema.optional(),
  fontFamily: z.string().optional(),
  fontSize: z.number().positive().optional(),
  verticalAlign: z.enum(["superscript", "subscript"]).optional()
})
export type SpreadsheetTextRunStyle = z.infer<typeof textRunStyleSchema>

/** A line break is "\n". */
const richTextRunSchema = z.object({ text: z.string(), style: textRunStyleSchema.optional() })
export type SpreadsheetRichTextRun = z.infer<typeof richTextRunSchema>

const valueSchema = z.union([z.string(), z.number(), z.boolean()])
const errorContentSchema = z.object({
  type: z.literal("error"),
  code: z.string().refine(isSpreadsheetErrorCode)
})
const cellContentSchema = z.discriminatedUnion("type", [
  z.object({ type: z.literal("blank") }),
  z.object({ type: z.literal("value"), value: valueSchema }),
  errorContentSchema,
  z.object({ type: z.literal("rich-text"), runs: z.array(richTextRunSchema).readonly() }),
  z.object({
    type: z.literal("formula"),
    formula: z.string(),
    /** What the formula came to when it was last computed. */
    cachedValue: z.union([valueSchema, errorContentSchema]).nullish()
  })
])
export type SpreadsheetCellContent = z.infer<typeof cellContentSchema>

const sheetName = z.string()
const matrixOf = <Cell extends z.ZodType>(cell: Cell) => ({
  sheetName,
  startRow: index,
  startColumn: index,
  cells: createRectangularMatrixSchema(cell)
})

/**
 * One edit, small enough to be told of in a line. Where cells are read from the grid when the workbook is saved,
 * `cells` says by its size alone which ones have changed.
 */
export const spreadsheetWorkbookChangeSchema = z.discriminatedUnion("type", [
  z
    .object({ type: z.literal("set-cell-content"), ...matrixOf(cellContentSchema) })
    .check(({ value, issues }) => validateMatrixBounds(value, issues)),
  z
    .object({ type: z.literal("set-cell-style"), ...matrixOf(cellStyleSchema) })
    .check(({ value, issues }) => validateMatrixBounds(value, issues)),
  z.object({
    type: z.literal("set-column-width"),
    sheetName,
    column: index,
    widthPixels: z.number()
  }),
  z.object({ type: z.literal("set-row-height"), sheetName, row: index, heightPixels: z.number() }),
  z.object({
    type: z.literal("set-column-visibility"),
    sheetName,
    startColumn: index,
    endColumn: index,
    visible: z.boolean()
  }),
  z.object({
    type: z.literal("set-row-visibility"),
    sheetName,
    startRow: index,
    endRow: index,
    visible: z.boolean()
  }),
  z.object({ type: z.literal("set-sheet-gridlines"), sheetName, showGridlines: z.boolean() }),
  z.object({
    type: z.literal("add-merged-cells"),
    sheetName,
    ranges: z.array(rangeSchema).readonly()
  }),
  z.object({
    type: z.literal("remove-merged-cells"),
    sheetName,
    ranges: z.array(rangeSchema).readonly()
  }),
  /** Says that somebody emptied these ranges. What became of the cells is told beside it. */
  z.object({ type: z.literal("clear-all"), sheetName, ranges: z.array(rangeSchema).readonly() }),
  /** Says that cells have moved. What became of both ranges is told beside it. */
  z.object({
    type: z.literal("move-range"),
    sheetName,
    from: rangeSchema,
    toSheetName: sheetName,
    to: rangeSchema
  })
])

/** Where cells have changed: the shape of a matrix, without what is in them. */
export type SpreadsheetCellPlaces = readonly (readonly undefined[])[]

type OrPlaces<Change> = Change extends { readonly cells: infer Cells }
  ? Omit<Change, "cells"> & { readonly cells: Cells | SpreadsheetCellPlaces }
  : Change
export type SpreadsheetWorkbookChange = OrPlaces<z.infer<typeof spreadsheetWorkbookChangeSchema>>
