/*
 * Installs the changes in behavior that a mounted workbook's grid needs, in four groups: edits,
 * formulas, typing and look. `adaptGrid` makes one collection of disposables and passes it through
 * the groups, each of which adds to it, and the caller gets that collection to end them together.
 * The groups pick what they need from one `AdaptedGrid`, so facts from the opened file, such as
 * its locks and date system, reach the single adaptations unchanged.
 */
import type { FUniver } from "@univerjs/presets"
import type { FWorkbook } from "@univerjs/sheets/facade"
import { exchangeWithPrograms } from "../clipboard/exchangeWithPrograms.ts"
import { addGridKeys } from "../grid/addGridKeys.ts"
import { cutAtEnd } from "../grid/edits/cutAtEnd.ts"
import { keepLockedCells } from "../grid/edits/keepLockedCells.ts"
import { keepMovedLook } from "../grid/edits/keepMovedLook.ts"
import { leaveFilteredRows } from "../grid/edits/leaveFilteredRows.ts"
import { shiftCells } from "../grid/edits/shiftCells.ts"
import { correctReferences } from "../grid/formulas/correctReferences.ts"
import { dropStrayResults } from "../grid/formulas/dropStrayResults.ts"
import { fillFreedCells } from "../grid/formulas/fillFreedCells.ts"
import { followColumnNames } from "../grid/formulas/followColumnNames.ts"
import type { FollowingAnnotations } from "../grid/formulas/followingAnnotations.ts"
import type { FollowingFormulas } from "../grid/formulas/followingFormulas.ts"
import { followTableHeads } from "../grid/formulas/followTableHeads.ts"
import { keepColumnNames } from "../grid/formulas/keepColumnNames.ts"
import { keepNewestArrays } from "../grid/formulas/keepNewestArrays.ts"
import { measureLongRangesLater } from "../grid/heights/measureLongRangesLater.ts"
import { alignTexts } from "../grid/look/alignTexts.ts"
import { showConditionalNumberFormats } from "../grid/look/conditionalNumberFormats.ts"
import { hideEmptyBars } from "../grid/look/hideEmptyBars.ts"
import { localizeMoney } from "../grid/look/localizeMoney.ts"
import { localizeStatistics } from "../grid/look/localizeStatistics.ts"
import { showGeneralNumbers } from "../grid/look/showGeneralNumbers.ts"
import { showTruths } from "../grid/look/showTruths.ts"
import { widenColumns } from "../grid/look/widenColumns.ts"
import { selectByKeys } from "../grid/selectByKeys.ts"
import { fillSeries } from "../grid/series/fillSeries.ts"
import type { UniverWords } from "../grid/univerLocales.ts"
import type { OpenedWorkbook } from "../reading/readSpreadsheet.ts"
import { createFormulaReader } from "../typing/createFormulaReader.ts"
import { keepEnterFromOldList } from "../typing/keepEnterFromOldList.ts"
import { keepTypedTextPlain } from "../typing/keepTypedTextPlain.ts"
import { readTypedFormulas } from "../typing/readTypedFormulas.ts"
import { createUniverDisposables, type Disposable } from "../univer/disposables.ts"
import type { SpreadsheetUniverContract } from "../univer/univerContract.ts"

interface AdaptedGrid {
  readonly api: FUniver
  readonly contract: SpreadsheetUniverContract
  readonly workbook: FWorkbook
  readonly opened: OpenedWorkbook
  readonly words: UniverWords
  readonly numberLocale: string
  /**
   * Given in by the caller and handed on as it is. `followColumnNames` and `correctReferences` get
   * the same object.
   */
  readonly following: FollowingFormulas
  readonly annotations: FollowingAnnotations
  /**
   * Called with the kind of edit that was stopped, for example "rows_and_columns" from
   * `shiftCells`.
   */
  readonly onBlockedEdit: (trigger: string) => void
}

/**
 * Derived from the factory, so the groups accept just what it makes and need no type of their own.
 */
type Disposables = ReturnType<typeof createUniverDisposables>

/** All in which the grid is other than it comes: as people know it from other programs, and as a file can hold it. */
export function adaptGrid(grid: AdaptedGrid): Disposable {
  // Calls wrapped in `add` belong to this collection. Those that stand alone in the groups hand
  // nothing to it, so a new adaptation that returns a disposable has to be added explicitly.
  const disposables = createUniverDisposables()
  adaptEdits(grid, disposables)
  adaptFormulas(grid, disposables)
  adaptTyping(grid, disposables)
  adaptLook(grid, disposables)
  return disposables
}

/** Which cells an edit changes, and which it can't. */
function adaptEdits(
  { api, workbook, opened, onBlockedEdit }: AdaptedGrid,
  disposables: Disposables
): void {
  disposables.add(cutAtEnd(api))
  disposables.add(leaveFilteredRows(api, opened.filteredRanges))
  disposables.add(measureLongRangesLater(api, workbook))
  // Takes the charts from `opened`. It cancels an insertion or deletion of cells when the range,
  // stretched to the end of the sheet, holds charted cells: one that moves B5:B6 down is judged by
  // column B from row 5 to the last row. `onBlockedEdit` stands behind the spread, so no field of
  // `opened` can replace it.
  disposables.add(shiftCells({ api, ...opened, onBlockedEdit }))
  disposables.add(keepMovedLook(api))
  keepLockedCells({ api, ...opened, onBlockedEdit })
}

/** What formulas name after an edit, and what they fill. */
function adaptFormulas(
  { api, contract, workbook, opened, following, annotations }: AdaptedGrid,
  disposables: Disposables
): void {
  disposables.add(dropStrayResults(api, contract))
  disposables.add(keepNewestArrays(api, contract))
  disposables.add(fillFreedCells(api, contract, workbook, opened.formulaData.blocked))
  disposables.add(keepColumnNames(api, workbook))
  disposables.add(followTableHeads(api, contract, workbook))
  disposables.add(followColumnNames(api, workbook, following))
  // Gets both followers, the one for formulas and the one for annotations, while
  // `followColumnNames` above needs only the first.
  correctReferences(api, workbook, following, annotations)
}

/** What comes into cells by keys, by the clipboard and by dragging. */
function adaptTyping(
  { api, contract, workbook, opened, words, numberLocale }: AdaptedGrid,
  disposables: Disposables
): void {
  // One reader serves typed text, typed formulas and the clipboard, so all three go by the same
  // number locale and function names. The names are an empty object for languages that call
  // functions as English does, such as "en" or "ko".
  const formulas = createFormulaReader(workbook, numberLocale, words.functionNames)
  disposables.add(keepTypedTextPlain(api, formulas, numberLocale))
  disposables.add(readTypedFormulas(api, formulas, numberLocale))
  keepEnterFromOldList(api)
  disposables.add(exchangeWithPrograms(api, numberLocale, formulas))
  // The date system comes from the file, not from the locale, because the same serial number means
  // different days under the 1900 and 1904 systems.
  fillSeries(api, opened.dateSystem, numberLocale)
  disposables.add(addGridKeys(api))
  disposables.add(selectByKeys(api, contract))
}

/** How cells show what they hold. */
function adaptLook(
  { api, workbook, opened, words, numberLocale }: AdaptedGrid,
  disposables: Disposables
): void {
  disposables.add(showConditionalNumberFormats(api, workbook))
  hideEmptyBars(api)
  disposables.add(showGeneralNumbers(api, numberLocale))
  disposables.add(alignTexts(api))
  // Needs the locks of the opened file, as widening a column is a change to the sheet like others.
  disposables.add(widenColumns(api, opened.locks))
  // Takes the same function names as the formula reader in `adaptTyping`, so what cells show and
  // what people type follow one list.
  disposables.add(showTruths(api, words.functionNames))
  localizeStatistics(api, numberLocale)
  disposables.add(localizeMoney(api, numberLocale))
}
