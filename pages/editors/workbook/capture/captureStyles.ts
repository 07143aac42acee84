/*
 * Finds the cells whose look a mutation changes and describes them as style changes. The sheet's
 * `evidence` decides how: with "places" a change only marks positions, otherwise the styles are
 * read from the sheet's source at once. Input that can't be read gives null for the whole
 * mutation, not a partial list.
 */
import type {
  CellPlace,
  SpreadsheetRange,
  SpreadsheetWorkbookChange
} from "#engines/spreadsheet/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { CapturedSheet } from "./CapturedWorkbook.ts"
import type { MutationParams } from "./editMutations.ts"
import {
  readLegacyNumberFormats,
  readLegacyStylePatches,
  readLegacyStyles
} from "./legacyValues.ts"
import {
  createCellPlaces,
  createRowRuns,
  getBoundedUniverRanges,
  stackRowRuns,
  visitBoundedUniverSparseMatrix
} from "./ranges.ts"

export const toStyleChanges = (
  ranges: readonly SpreadsheetRange[],
  { name, source, evidence }: CapturedSheet
): readonly SpreadsheetWorkbookChange[] =>
  ranges.map((range) =>
    evidence === "places"
      ? createCellPlaces("set-cell-style", name, range)
      : readLegacyStyles(name, source, range)
  )

/** The cells that are emptied, or get another look. What they hold is told by the grid's event for values. */
export function getStyledCells(cellValue: unknown): readonly CellPlace[] | null {
  const cells: CellPlace[] = []
  // Returning false ends the walk, and the cells gathered so far are dropped with it.
  const isRead = visitBoundedUniverSparseMatrix(cellValue, (cell, value) => {
    if (value !== null && !isRecord(value)) return false
    // A key `s` counts whatever it holds, even null. An entry with a value alone is left out.
    if (value === null || "s" in value) cells.push(cell)
    return true
  })
  return isRead ? cells : null
}

/** Null for what can't be read, as everywhere here. */
export function captureStyles(
  { cellValue, isOverrideStyle }: MutationParams,
  sheet: CapturedSheet
): readonly SpreadsheetWorkbookChange[] | null {
  const cells = getStyledCells(cellValue)
  if (!cells) return null
  const runs = createRowRuns(cells)
  // Places can be stacked into taller ranges because they carry no styles. The patches below stay
  // one row high each.
  if (sheet.evidence === "places") return toStyleChanges(stackRowRuns(runs), sheet)
  // The cast of `cellValue` rests on `getStyledCells`, which has already found records of rows
  // whose cells are records or null.
  return runs.map((range) =>
    readLegacyStylePatches(
      sheet.name,
      sheet.source,
      range,
      cellValue as Parameters<typeof readLegacyStylePatches>[3],
      isOverrideStyle === true
    )
  )
}

export function getNumberFormatRanges({
  values
}: MutationParams): readonly SpreadsheetRange[] | null {
  if (!isRecord(values)) return null
  const entries = Object.values(values).map((entry) =>
    isRecord(entry) && Array.isArray(entry["ranges"]) ? (entry["ranges"] as unknown[]) : null
  )
  // One unreadable entry spoils all of them. The entries are joined before the check, so the limit
  // on cells counts for their sum. No entries at all give an empty list.
  return entries.includes(null) ? null : getBoundedUniverRanges(entries.flat(), "cells")
}

/**
 * `isRemoval` matters only where formats are read now, since places say nothing of what the cells
 * hold.
 */
export const captureNumberFormats = (
  ranges: readonly SpreadsheetRange[] | null,
  { name, source, evidence }: CapturedSheet,
  isRemoval: boolean
): readonly SpreadsheetWorkbookChange[] | null =>
  ranges &&
  ranges.map((range) =>
    evidence === "places"
      ? createCellPlaces("set-cell-style", name, range)
      : readLegacyNumberFormats(name, source, range, isRemoval)
  )
