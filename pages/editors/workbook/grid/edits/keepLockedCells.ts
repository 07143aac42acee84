import {
  CustomCommandExecutionError,
  type IPermissionTypes,
  type IRange,
  Range
} from "@univerjs/core"
import {
  RangeProtectionPermissionEditPoint,
  SheetPermissionCheckController,
  SheetsSelectionsService,
  WorksheetSetCellStylePermission,
  WorksheetSetCellValuePermission,
  WorksheetSetColumnStylePermission,
  WorksheetSetRowStylePermission
} from "@univerjs/preset-sheets-core"
import type { FUniver } from "@univerjs/presets"
import {
  type CellLock,
  hasLockedCells,
  haveCommonCells,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import { cutsFixedRange } from "./filledRanges.ts"
import { pasteIntoOpenCells } from "./pasteIntoOpenCells.ts"

/** What nobody changes in a protected sheet, not even of its open cells. */
const LOOKS: ReadonlySet<unknown> = new Set([
  WorksheetSetCellStylePermission,
  WorksheetSetColumnStylePermission,
  WorksheetSetRowStylePermission
])

interface LockedCells {
  readonly api: FUniver
  /** By the ids of protected sheets. */
  readonly locks: ReadonlyMap<string, readonly CellLock[]>
  /** What pivot tables fill, by the ids of the sheets. */
  readonly pivotRanges: ReadonlyMap<string, readonly SpreadsheetRange[]>
  readonly onBlockedEdit: (trigger: string) => void
}

/**
 * In a protected sheet, people write only into the cells that its author has left open. The grid has protections of its
 * own, and would keep a record for each cell of the sheet. What somebody wrote into a pivot table would be gone as soon as
 * another program fills it anew. And some formulas fill several cells together.
 */
export function keepLockedCells({ api, locks, pivotRanges, onBlockedEdit }: LockedCells): void {
  const permissions = getGridService(api, SheetPermissionCheckController)
  const selections = getGridService(api, SheetsSelectionsService)
  const isPasting = pasteIntoOpenCells(api, locks)
  /** Why the last edit can't be. */
  let lock: "locked_cells" | "pivot_table" | "formula_part" | null = null
  const findLock = (
    { worksheetTypes, rangeTypes }: IPermissionTypes,
    ranges: readonly IRange[],
    sheetId: string | undefined
  ): typeof lock => {
    const facade = api.getActiveWorkbook()
    const workbook = facade?.getWorkbook()
    const sheet = sheetId ? workbook?.getSheetBySheetId(sheetId) : workbook?.getActiveSheet()
    if (!facade || !sheet) return null
    const sheetLocks = locks.get(sheet.getSheetId())
    const isLook = worksheetTypes?.some((type) => LOOKS.has(type)) ?? false
    const isContent = !isLook || worksheetTypes?.includes(WorksheetSetCellValuePermission)
    if (sheetLocks && isLook && !(isContent && isPasting())) return "locked_cells"
    if (!rangeTypes?.includes(RangeProtectionPermissionEditPoint)) return null
    const edited = ranges.map((range) => Range.transformRange(range, sheet))
    const pivots = (isContent && pivotRanges.get(sheet.getSheetId())) || []
    if (edited.some((range) => pivots.some((pivot) => haveCommonCells(pivot, range)))) {
      return "pivot_table"
    }
    if (isContent && cutsFixedRange(facade, sheet.getSheetId(), edited)) return "formula_part"
    const places = sheetLocks && { locks: sheetLocks, merges: sheet.getMergeData() }
    return places && edited.some((range) => hasLockedCells(range, places)) ? "locked_cells" : null
  }

  const checkRanges = permissions.permissionCheckWithRanges.bind(permissions)
  permissions.permissionCheckWithRanges = (types, ranges, unitId, sheetId) => {
    const edited = ranges ?? selections.getCurrentSelections().map(({ range }) => range)
    lock = findLock(types, edited, sheetId)
    return !lock && checkRanges(types, ranges, unitId, sheetId)
  }
  const checkCell = permissions.permissionCheckWithoutRange.bind(permissions)
  permissions.permissionCheckWithoutRange = (types, unitId, sheetId) => {
    const cell = selections.getCurrentLastSelection()?.primary
    lock = findLock(types, cell ? [cell] : [], sheetId)
    return !lock && checkCell(types, unitId, sheetId)
  }
  // The grid would open a window of its own.
  const refuse = permissions.blockExecuteWithoutPermission.bind(permissions)
  permissions.blockExecuteWithoutPermission = (message) => {
    if (!lock) return refuse(message)
    onBlockedEdit(lock)
    throw new CustomCommandExecutionError("The cells are locked.")
  }
}
