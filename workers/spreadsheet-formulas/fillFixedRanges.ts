import { FormulaType, type Nullable } from "@univerjs/core"
import {
  ArrayValueObject,
  BaseReferenceObject,
  type BaseValueObject,
  ErrorType,
  ErrorValueObject,
  FormulaRuntimeService,
  type FunctionVariantType,
  type IFormulaCurrentConfigService,
  NullValueObject
} from "@univerjs/engine-formula"
import { parseRangeReference } from "#engines/spreadsheet/index.ts"

/**
 * A formula that was entered for certain cells fills just those. The grid knows its kind, and lets it fill as many as it
 * comes to, like any other.
 */
export function fillFixedRanges(): void {
  const { prototype } = FormulaRuntimeService
  const setResult = Reflect.get(prototype, "setRuntimeData")
  prototype.setRuntimeData = function setOwnRange(result) {
    const { currentUnitId, currentSubUnitId, currentRow, currentColumn } = this
    const config = Reflect.get(this, "_currentConfigService") as IFormulaCurrentConfigService
    const sheet = config.getUnitData()[currentUnitId]?.[currentSubUnitId]
    const cell = sheet?.cellData.getValue(currentRow, currentColumn)
    const isFixed = cell?.ft === FormulaType.ARRAY
    setResult.call(this, isFixed ? fitInto(cell.ref, result) : result)
  }
}

/** One row or column stands in all of them, as a single value does. Cells beyond the others have none. */
function fitInto(reference: Nullable<string>, result: FunctionVariantType): ArrayValueObject {
  const range = parseRangeReference(reference ?? "A1")!
  const rowCount = range.endRow - range.startRow + 1
  const columnCount = range.endColumn - range.startColumn + 1
  const values = toArray(result)
  const [lastRow, lastColumn] = [values.getRowCount() - 1, values.getColumnCount() - 1]
  const read = (row: number, column: number): BaseValueObject =>
    (row > lastRow && lastRow > 0) || (column > lastColumn && lastColumn > 0)
      ? ErrorValueObject.create(ErrorType.NA)
      : (values.get(Math.min(row, lastRow), Math.min(column, lastColumn)) ??
        NullValueObject.create())
  const calculateValueList = Array.from({ length: rowCount }, (_row, row) =>
    Array.from({ length: columnCount }, (_cell, column) => read(row, column))
  )
  return createArray(calculateValueList)
}

function toArray(result: FunctionVariantType): ArrayValueObject {
  if (result instanceof BaseReferenceObject) return result.toArrayValueObject()
  return result instanceof ArrayValueObject ? result : createArray([[result]])
}

const createArray = (calculateValueList: BaseValueObject[][]): ArrayValueObject =>
  ArrayValueObject.create({
    calculateValueList,
    rowCount: calculateValueList.length,
    columnCount: calculateValueList[0]!.length,
    unitId: "",
    sheetId: "",
    row: -1,
    column: -1
  })
