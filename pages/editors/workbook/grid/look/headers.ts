/*
 * Changes how the grid's column headers, row headers and the corner between them look. Fonts are
 * set by wrapping the method with which each header prepares its canvas, colours go through the
 * workbook's facade, and the corner gets its props directly. Fonts and corner need the drawn
 * components, and where these are missing, nothing happens.
 */
import { SHEET_VIEW_KEY } from "@univerjs/preset-sheets-core"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { getRenderUnit } from "../../univer/renderUnit.ts"
import {
  DARK_GRIDLINE_COLOR,
  DARK_HEADER_COLOR,
  QUORVEL_UNIVER_GRIDLINE_COLOR
} from "../appearance.ts"

const UNIVER_COLUMN_HEADER_FONT = "500 12px system-ui, sans-serif"
const UNIVER_ROW_HEADER_FONT = "400 12px system-ui, sans-serif"

/**
 * The components are looked up by key and cast to this shape, which the compiler can't check. So
 * the method is optional and tested before use.
 */
interface HeaderLayout {
  setStyleToCtx?(context: CanvasRenderingContext2D, style: unknown): void
}

/** The names of columns and rows in the app's own font. Once the grid has drawn. */
export function customizeUniverHeaderFonts(workbook: FWorkbook): void {
  const components = getRenderUnit(workbook)?.components
  const headers = [
    [SHEET_VIEW_KEY.COLUMN, "columnHeaderLayoutExtension", UNIVER_COLUMN_HEADER_FONT],
    [SHEET_VIEW_KEY.ROW, "rowHeaderLayoutExtension", UNIVER_ROW_HEADER_FONT]
  ] as const
  for (const [key, layoutName, font] of headers) {
    const header = components?.get(key) as
      | Readonly<Record<string, HeaderLayout | undefined>>
      | undefined
    const layout = header?.[layoutName]
    // Bound before it is replaced below, or the wrapper would call itself without end.
    const setStyle = layout?.setStyleToCtx?.bind(layout)
    if (!layout || !setStyle) continue
    layout.setStyleToCtx = (context, style) => {
      // The grid's own style comes first, so that the font and spacing set after it win.
      setStyle(context, style)
      context.font = font
      context.letterSpacing = "0px"
    }
  }
}

/** In the dark, the grid's own would be black. */
export function colorHeaders(workbook: FWorkbook, isDark: boolean): void {
  // In light mode no colours are handed over at all.
  const header = {
    headerStyle: isDark
      ? { backgroundColor: DARK_HEADER_COLOR, borderColor: DARK_GRIDLINE_COLOR }
      : {}
  }
  workbook.customizeColumnHeader(header)
  workbook.customizeRowHeader(header)
}

interface Corner {
  setProps?(props: { readonly fill: string; readonly stroke: string }): void
  makeDirty?(): void
}

/** Between both headers. */
export function customizeUniverHeaderCorner(options: {
  readonly backgroundColor: string
  readonly workbook: FWorkbook
}): void {
  const components = getRenderUnit(options.workbook)?.components
  const corner = components?.get(SHEET_VIEW_KEY.LEFT_TOP) as Corner | undefined
  // The fill is the caller's choice, while the stroke is the same in light and dark.
  corner?.setProps?.({ fill: options.backgroundColor, stroke: QUORVEL_UNIVER_GRIDLINE_COLOR })
  corner?.makeDirty?.()
}
