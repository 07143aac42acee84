/*
 * Compares the features counted before a save with those counted after it and reports what went
 * missing, by number and by kind. Kinds with known places are matched place by place, and a
 * missing one is excused if an edit cleared or moved the cells it lay in. Kinds known only by
 * number are compared by their totals, which edits don't excuse.
 */
import type { SpreadsheetWorkbookChange } from "../changes/SpreadsheetWorkbookChange.ts"
import {
  type SpreadsheetFeatureCensus,
  SPREADSHEET_FEATURE_KINDS,
  type SpreadsheetFeatureKind
} from "./countSpreadsheetFeatures.ts"
import type { FeatureAnchor } from "./packageParts.ts"

export interface LostFeatures {
  readonly lostFeatureCount: number
  readonly lostFeatureKinds: readonly SpreadsheetFeatureKind[]
}

/** What a save has lost that nobody has taken away. */
export function compareSpreadsheetFeatures(
  before: SpreadsheetFeatureCensus,
  after: SpreadsheetFeatureCensus,
  edits: readonly SpreadsheetWorkbookChange[]
): LostFeatures {
  const removingRanges = edits.flatMap(rangesWhereEditRemovesFeatures)
  const lost = SPREADSHEET_FEATURE_KINDS.map((kind) => {
    const anchors = before.anchors.get(kind)
    // An empty list still takes this branch. Only a kind with no entry at all falls back to the
    // counts, where a gain gives 0 and so can't offset the loss of another kind.
    const count = anchors
      ? lostAnchors(anchors, after.anchors.get(kind) ?? [], removingRanges)
      : Math.max(0, (before.counts.get(kind) ?? 0) - (after.counts.get(kind) ?? 0))
    return { kind, count }
  }).filter(({ count }) => count > 0)
  return {
    lostFeatureCount: lost.reduce((sum, { count }) => sum + count, 0),
    lostFeatureKinds: lost.map(({ kind }) => kind)
  }
}

/** Equal ones are told apart by their number alone. */
export function lostAnchors(
  before: readonly FeatureAnchor[],
  after: readonly FeatureAnchor[],
  removingRanges: readonly FeatureAnchor[]
): number {
  // How many features after the save still stand at each place, waiting to be matched.
  const kept = new Map<string, number>()
  for (const anchor of after) kept.set(toKey(anchor), (kept.get(toKey(anchor)) ?? 0) + 1)
  return before.filter((anchor) => {
    const key = toKey(anchor)
    const left = kept.get(key) ?? 0
    // Each match uses one up: with two equal anchors before and one after, the second finds 0 left
    // and may count as lost.
    if (left > 0) {
      kept.set(key, left - 1)
      return false
    }
    // One range must hold the whole anchor. A1:B4 counts as lost if one edit cleared A1:B2 and
    // another A3:B4.
    return !removingRanges.some((range) => isWithin(anchor, range))
  }).length
}

const toKey = ({ sheetName, startRow, startColumn, endRow, endColumn }: FeatureAnchor): string =>
  JSON.stringify([sheetName, startRow, startColumn, endRow, endColumn])

const isWithin = (anchor: FeatureAnchor, range: FeatureAnchor): boolean =>
  anchor.sheetName === range.sheetName &&
  anchor.startRow >= range.startRow &&
  anchor.startColumn >= range.startColumn &&
  anchor.endRow <= range.endRow &&
  anchor.endColumn <= range.endColumn

/**
 * A move yields two ranges, since it can take features away from where the cells were and from
 * where they land, perhaps on another sheet.
 */
function rangesWhereEditRemovesFeatures(edit: SpreadsheetWorkbookChange): readonly FeatureAnchor[] {
  switch (edit.type) {
    case "clear-all":
      return edit.ranges.map((range) => ({ ...range, sheetName: edit.sheetName }))
    case "move-range":
      return [
        { ...edit.from, sheetName: edit.sheetName },
        { ...edit.to, sheetName: edit.toSheetName }
      ]
    case "set-cell-content":
    case "set-cell-style":
    case "set-column-width":
    case "set-row-height":
    case "set-column-visibility":
    case "set-row-visibility":
    case "set-sheet-gridlines":
    case "add-merged-cells":
    case "remove-merged-cells":
      return []
    default:
      // Here the type of edit is never, so a new kind of change won't compile until it gets a case
      // above.
      return failOn(edit)
  }
}

function failOn(edit: never): never {
  throw new TypeError(`No such edit: ${JSON.stringify(edit)}`)
}
