import type {
  BaselineOffset,
  BooleanNumber,
  BorderStyleTypes,
  CellValueType,
  FormulaType,
  HorizontalAlign,
  TextDecoration,
  VerticalAlign,
  WorksheetHiddenState,
  WrapStrategy
} from "@univerjs/core"

/** An engine knows only the grid's types. What their enumerations stand for is the same number or text in all files. */
// oxlint-disable-next-line typescript/no-unnecessary-type-parameters -- the caller names the enumeration
export const univerValue = <Enumeration>(value: number | string): Enumeration =>
  value as Enumeration

export const NO = univerValue<BooleanNumber.FALSE>(0)
export const YES = univerValue<BooleanNumber.TRUE>(1)

export const CELL_TEXT = univerValue<CellValueType.STRING>(1)
export const CELL_NUMBER = univerValue<CellValueType.NUMBER>(2)
export const CELL_BOOLEAN = univerValue<CellValueType.BOOLEAN>(3)
/** A text that an apostrophe keeps from becoming a number. */
export const CELL_FORCED_TEXT = univerValue<CellValueType.FORCE_STRING>(4)

export const SHARED_FORMULA = univerValue<FormulaType.SHARED>(1)
/** Entered for certain cells, which it fills: neither more nor fewer. The cell names them as its `ref` when there are several. */
export const ARRAY_FORMULA = univerValue<FormulaType.ARRAY>(2)

export const SHEET_STATES = {
  visible: univerValue<WorksheetHiddenState>(0),
  hidden: univerValue<WorksheetHiddenState>(1),
  veryHidden: univerValue<WorksheetHiddenState>(2)
} as const

export const HORIZONTAL_ALIGNMENTS: Readonly<Record<string, HorizontalAlign>> = {
  left: univerValue(1),
  fill: univerValue(1),
  center: univerValue(2),
  centerContinuous: univerValue(2),
  right: univerValue(3),
  justify: univerValue(4),
  distributed: univerValue(6)
}
export const NO_HORIZONTAL_ALIGNMENT = univerValue<HorizontalAlign.UNSPECIFIED>(0)

export const VERTICAL_ALIGNMENTS: Readonly<Record<string, VerticalAlign>> = {
  top: univerValue(1),
  justify: univerValue(1),
  center: univerValue(2),
  distributed: univerValue(2),
  bottom: univerValue(3)
}
export const NO_VERTICAL_ALIGNMENT = univerValue<VerticalAlign.UNSPECIFIED>(0)

export const NO_WRAP = univerValue<WrapStrategy.UNSPECIFIED>(0)
export const WRAP = univerValue<WrapStrategy.WRAP>(3)

export const BASELINES = {
  normal: univerValue<BaselineOffset>(1),
  subscript: univerValue<BaselineOffset>(2),
  superscript: univerValue<BaselineOffset>(3)
} as const

export const UNDERLINES: Readonly<Record<string, TextDecoration>> = {
  double: univerValue(10),
  singleAccounting: univerValue(18),
  doubleAccounting: univerValue(19)
}

export const NO_BORDER = univerValue<BorderStyleTypes.NONE>(0)
