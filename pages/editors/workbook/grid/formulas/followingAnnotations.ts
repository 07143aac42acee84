import { CommandType, ICommandService, type IMutationInfo } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import {
  type CellShift,
  formatRangeReference,
  type SheetRange,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import type { Steps } from "./followingFormulas.ts"

/** No changes of cells: a save reads where the annotations are then. */
const SET_ANNOTATIONS = "workbook.operation.set-annotations"
const REFUSE_EDIT = "workbook.operation.refuse-edit"

/** The cells of each link and each dropdown, in the order of the sheet's part. */
export type AnnotatedRanges = readonly (readonly SpreadsheetRange[])[]

/** By the names of the sheets. */
export interface SheetAnnotations {
  readonly annotations: ReadonlyMap<string, AnnotatedRanges>
  /** Cells with notes, and those with the lists that dropdowns show. Nothing would follow them. */
  readonly fixedCells: readonly SheetRange[]
}

export interface FollowingAnnotations {
  readonly list: (sheetName: string) => AnnotatedRanges
  /** What has to be done, and undone, for them to stay with cells that are moved. */
  readonly change: (shift: CellShift) => Steps
}

/** The grid knows no links, dropdowns and notes. They belong to their cells all the same. */
export function createFollowingAnnotations(
  api: FUniver,
  { annotations, fixedCells }: SheetAnnotations,
  /** An edit would part some of them from their cells. */
  onTorn: () => void
): FollowingAnnotations {
  const current = new Map(annotations)
  const commands = getGridService(api, ICommandService)
  commands.registerCommand({
    id: SET_ANNOTATIONS,
    type: CommandType.OPERATION,
    handler(_, { sheetName, ranges }: { sheetName: string; ranges: AnnotatedRanges }) {
      current.set(sheetName, ranges)
      return true
    }
  })
  commands.registerCommand({
    id: REFUSE_EDIT,
    type: CommandType.OPERATION,
    handler() {
      onTorn()
      return true
    }
  })
  const toOperation = (sheetName: string, ranges: AnnotatedRanges): IMutationInfo => ({
    id: SET_ANNOTATIONS,
    params: { sheetName, ranges }
  })
  const refused: Steps = { redos: [{ id: REFUSE_EDIT, params: {} }], undos: [] }
  return {
    list: (sheetName) => current.get(sheetName) ?? [],
    change(shift) {
      const isMoved = (range: SheetRange): boolean => {
        const after = shift(range)
        return after?.sheetName !== range.sheetName || toText([after]) !== toText([range])
      }
      if (fixedCells.some(isMoved)) return refused
      const redos: IMutationInfo[] = []
      const undos: IMutationInfo[] = []
      for (const [sheetName, before] of current) {
        const cells = before.map((ranges) => ranges.map((range) => ({ ...range, sheetName })))
        if (!cells.flat().some(isMoved)) continue
        const moved = cells.map((ranges) => ranges.map((range) => shift(range) ?? range))
        const hasLeft = moved.flat().some((range) => range.sheetName !== sheetName)
        // One of them would have to go, and couldn't come back with an undo.
        const isShared = countPlaces(moved) < countPlaces(before)
        if (hasLeft || isShared) return refused
        redos.push(toOperation(sheetName, moved))
        undos.push(toOperation(sheetName, before))
      }
      return { redos, undos }
    }
  }
}

const toText = (ranges: readonly SpreadsheetRange[]): string =>
  ranges.map(formatRangeReference).join(" ")

const countPlaces = (annotated: AnnotatedRanges): number => new Set(annotated.map(toText)).size
