/*
 * Turns the styles of tables into looks of ranges, stored as a resource of the workbook. For each
 * table whose style is found, the parts of that style are drawn one by one, as far as the table
 * switches them on. The looks and the ranges they apply to go into two separate maps, joined by a
 * shared name.
 */
import type { IStyleData, IWorkbookData } from "@univerjs/core"
import type { SpreadsheetTable } from "../cells/readTables.ts"
import type { ReadWorksheet } from "../cells/readWorksheet.ts"
import { toConditionalStyle } from "../conditional-formats/conditionalFormattingDxfStyle.ts"
import type { SourceDifferentialStyle } from "../styles/SourceStyles.ts"
import type { UniverStyles } from "../styles/UniverStyles.ts"

/** Where the grid keeps what ranges look like before the styles of their cells. */
const RANGE_LOOKS_RESOURCE = "SHEET_RANGE_THEME_MODEL_PLUGIN"

/** Tables have colours that no format of a cell knows. */
export function createTableLooksResource(
  unitId: string,
  worksheets: readonly ReadWorksheet[],
  styles: UniverStyles
): NonNullable<IWorkbookData["resources"]>[number] {
  // Tables without a look drop out before names are given. Both maps below then walk through the
  // same list, so an index leads to the same name in each.
  const looks = worksheets.flatMap(({ data, tables }) =>
    tables.flatMap((table) => {
      const look = toRangeLook(table, styles)
      const rangeInfo = { unitId, subUnitId: data.id, range: table.range }
      return look ? [{ look, rangeInfo }] : []
    })
  )
  return {
    name: RANGE_LOOKS_RESOURCE,
    data: JSON.stringify({
      rangeThemeStyleRuleMap: Object.fromEntries(
        looks.map(({ rangeInfo }, index) => [
          nameOf(index),
          { themeName: nameOf(index), rangeInfo }
        ])
      ),
      rangeThemeStyleMapJson: Object.fromEntries(
        looks.map(({ look }, index) => [nameOf(index), { name: nameOf(index), ...look }])
      )
    })
  }
}

const nameOf = (index: number): string => `look-${index + 1}`

/** The grid's names for the parts of a range. Its second rows and columns begin with the very first one. */
interface RangeLook {
  readonly wholeStyle: IStyleData
  readonly headerRowStyle: IStyleData
  readonly lastRowStyle: IStyleData
  readonly headerColumnStyle: IStyleData
  readonly lastColumnStyle: IStyleData
  readonly firstRowStyle: IStyleData
  readonly secondRowStyle: IStyleData
  /**
   * Stripes of columns always change places: the very first column takes the first stripe, and the
   * grid counts it among the second ones.
   */
  readonly firstColumnStyle: IStyleData
  readonly secondColumnStyle: IStyleData
}

function toRangeLook(
  { look, hasHeader, hasTotals }: SpreadsheetTable,
  styles: UniverStyles
): RangeLook | undefined {
  const style = look && styles.getTableStyle(look.styleName)
  if (!style) return undefined
  // A part that the style lacks, or that the table switches off, becomes an empty style.
  const draw = (part: SourceDifferentialStyle | undefined, isShown = true): IStyleData =>
    part && isShown ? toConditionalStyle(part, styles.palette) : {}
  const { top, right, bottom, left, horizontal, vertical } = style.wholeTable?.border ?? {}
  // Adds edges of the whole table to a part. What the part has itself is spread last and wins.
  const withBorder = (part: IStyleData, border: SourceDifferentialStyle["border"]): IStyleData => {
    const around = draw({ ...(border && { border }) }).bd
    return around ? { ...part, bd: { ...around, ...part.bd } } : part
  }
  // The border is taken out, since its outer edges would otherwise be drawn around every cell.
  // They go to the outermost rows and columns, and the inner lines to the whole.
  const { border: _, ...whole } = style.wholeTable ?? {}
  // With a header, the first stripe falls on the row after it, which the grid counts as a first
  // row. Without one, it falls on the very first row, which counts as a second row, so the two are
  // swapped below.
  const stripes = [
    draw(style.firstRowStripe, look.rowStripes),
    draw(style.secondRowStripe, look.rowStripes)
  ] as const
  const wholeStyle = draw(whole)
  // The stripes end before it.
  const totals = hasTotals && {
    bg: wholeStyle.bg ?? { rgb: "transparent" },
    ...draw(style.totalRow)
  }
  // Without a totals row, `totals` is falsy and spreads to nothing, so the last row gets just the
  // bottom edge of the table.
  return {
    wholeStyle: withBorder(wholeStyle, {
      ...(horizontal && { top: horizontal, bottom: horizontal }),
      ...(vertical && { left: vertical, right: vertical })
    }),
    headerRowStyle: withBorder(draw(style.headerRow, hasHeader), { ...(top && { top }) }),
    lastRowStyle: withBorder({ ...totals }, { ...(bottom && { bottom }) }),
    headerColumnStyle: withBorder(draw(style.firstColumn, look.firstColumn), {
      ...(left && { left })
    }),
    lastColumnStyle: withBorder(draw(style.lastColumn, look.lastColumn), {
      ...(right && { right })
    }),
    firstRowStyle: stripes[hasHeader ? 0 : 1],
    secondRowStyle: stripes[hasHeader ? 1 : 0],
    firstColumnStyle: draw(style.secondColumnStripe, look.columnStripes),
    secondColumnStyle: draw(style.firstColumnStripe, look.columnStripes)
  }
}
