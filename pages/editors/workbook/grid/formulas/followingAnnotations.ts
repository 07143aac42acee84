import { CommandType, ICommandService, type IMutationInfo } from "@univerjs/core"
import type { FUniver } from "@univerjs/presets"
import {
  type Annotation,
  type CellMove,
  followAnnotation,
  formatRangeReference,
  haveCommonCells,
  type PartFormulas,
  type SheetRange,
  type SpreadsheetRange
} from "#engines/spreadsheet/index.ts"
import { getGridService } from "../../univer/renderUnit.ts"
import type { Steps } from "./followingFormulas.ts"

/** No changes of cells: a save reads where the annotations are then. */
const SET_ANNOTATIONS = "workbook.operation.set-annotations"
const REFUSE_EDIT = "workbook.operation.refuse-edit"

export interface SheetAnnotations {
  readonly partPath: string
  /** In the order of that part, and then the notes. */
  readonly all: readonly Annotation[]
}

/** Why an edit can't be, as `onWorkbookChangeRejected` hears it. */
type TornReason = "annotation-move" | "conditional-format-change"

export interface FollowingAnnotations {
  /** The cells of each one. */
  readonly list: (sheetName: string) => readonly (readonly SpreadsheetRange[])[]
  /** What they read, of the sheets where that has changed. */
  readonly listFormulas: () => readonly PartFormulas[]
  /** What has to be done, and undone, for them to stay with cells that are moved. */
  readonly change: (move: CellMove) => Steps
}

/** The grid knows no links, dropdowns and notes, and has rules of its own. They belong to their cells all the same. */
export function createFollowingAnnotations(
  api: FUniver,
  /** By the names of the sheets. */
  annotations: ReadonlyMap<string, SheetAnnotations>,
  /** An edit would part some of them from their cells. */
  onTorn: (reason: TornReason) => void
): FollowingAnnotations {
  const current = new Map(annotations)
  /** Sheets whose formulas the file may have otherwise. */
  const rewritten = new Set<string>()
  const commands = getGridService(api, ICommandService)
  commands.registerCommand({
    id: SET_ANNOTATIONS,
    type: CommandType.OPERATION,
    handler(_, { sheetName, own }: { sheetName: string; own: SheetAnnotations }) {
      if (toFormulas(own) !== toFormulas(current.get(sheetName)!)) rewritten.add(sheetName)
      current.set(sheetName, own)
      return true
    }
  })
  commands.registerCommand({
    id: REFUSE_EDIT,
    type: CommandType.OPERATION,
    handler(_, { reason }: { reason: TornReason }) {
      onTorn(reason)
      return true
    }
  })
  const toOperation = (sheetName: string, own: SheetAnnotations): IMutationInfo => ({
    id: SET_ANNOTATIONS,
    params: { sheetName, own }
  })
  return {
    list: (sheetName) => current.get(sheetName)?.all.map(({ ranges }) => ranges) ?? [],
    listFormulas: () =>
      Array.from(rewritten, (sheetName) => {
        const { partPath, all } = current.get(sheetName)!
        return { partPath, formulas: all.flatMap(({ formulas }) => formulas) }
      }),
    change(move) {
      const steps: Steps = { redos: [], undos: [] }
      const bringsValidation = hasValidation(current.get(move.movable.sheetName), move.movable)
      const annotated = { ...move, bringsValidation }
      for (const [sheetName, before] of current) {
        const followed = before.all.map((one) => followAnnotation(one, sheetName, annotated))
        const reason = findTornReason(before.all, followed)
        // One of them would have to go, and couldn't come back with an undo.
        if (reason) return { redos: [{ id: REFUSE_EDIT, params: { reason } }], undos: [] }
        if (followed.every((one, place) => one === before.all[place])) continue
        const all = followed.flatMap((one) => one ?? [])
        steps.redos.push(toOperation(sheetName, { ...before, all }))
        steps.undos.push(toOperation(sheetName, before))
      }
      return steps
    }
  }
}

const hasValidation = (annotations: SheetAnnotations | undefined, cells: SheetRange): boolean =>
  annotations?.all.some(
    ({ kind, ranges }) =>
      kind === "validation" && ranges.some((range) => haveCommonCells(range, cells))
  ) ?? false

/** Null when all have their cells still, and no cell has two links or two notes. */
function findTornReason(
  before: readonly Annotation[],
  after: readonly (Annotation | null)[]
): TornReason | null {
  const lost = before.find((_, place) => !after[place])
  if (lost) return lost.kind === "format" ? "conditional-format-change" : "annotation-move"
  return countPlaces(after) < countPlaces(before) ? "annotation-move" : null
}

const countPlaces = (annotations: readonly (Annotation | null)[]): number =>
  new Set(
    annotations.flatMap((one) =>
      one?.kind === "link" || one?.kind === "note"
        ? `${one.kind} ${one.ranges.map(formatRangeReference).join(" ")}`
        : []
    )
  ).size

const toFormulas = ({ all }: SheetAnnotations): string =>
  all.flatMap(({ formulas }) => formulas).join("\n")
