/*
 * Checks after a save whether the workbook lost features, and reports the result through a
 * callback. The checker counts features before and after and compares them in the light of the
 * edits. The reporter puts that work off until the browser is idle and keeps a set of reports
 * still owed. A finished check and a page that ends both take from this set, so whichever comes
 * first sends the report.
 */
import {
  compareSpreadsheetFeatures,
  listPresentFeatures,
  type SpreadsheetFeatureCensus,
  type SpreadsheetFeatureKind
} from "#engines/spreadsheet/index.ts"
import type { SavedWorkbooks } from "../saving/editBatch.ts"

export type FeatureCheck =
  | { readonly features_checked: false }
  | {
      readonly features_checked: true
      readonly features_present: readonly SpreadsheetFeatureKind[]
      readonly lost_feature_count: number
      readonly lost_feature_kinds: readonly SpreadsheetFeatureKind[]
    }

/** Null for a workbook that can't be read. */
export type CountFeatures = (workbookBase64: string) => Promise<SpreadsheetFeatureCensus | null>

/** A save mostly starts from what the last one has made, whose features are known then. */
export function createSpreadsheetFeatureChecker(countFeatures: CountFeatures) {
  // Holds the promise, not its result, so a second request for the same workbook joins a count
  // that is still running. After a save from A to B it holds B, and a save from B to C then has to
  // count just C.
  let last: { readonly workbook: string; readonly census: ReturnType<CountFeatures> } | null = null
  const count = (workbook: string): ReturnType<CountFeatures> => {
    if (last?.workbook !== workbook) last = { workbook, census: countFeatures(workbook) }
    return last.census
  }
  return async ({
    baseWorkbookBase64,
    savedWorkbookBase64,
    edits
  }: SavedWorkbooks): Promise<FeatureCheck> => {
    const before = await count(baseWorkbookBase64)
    // If the first workbook can't be read, the second isn't counted at all.
    const after = before && (await count(savedWorkbookBase64))
    if (!after) return { features_checked: false }
    const { lostFeatureCount, lostFeatureKinds } = compareSpreadsheetFeatures(before, after, edits)
    return {
      features_checked: true,
      features_present: listPresentFeatures(before),
      lost_feature_count: lostFeatureCount,
      lost_feature_kinds: lostFeatureKinds
    }
  }
}

type Send = (check: FeatureCheck, options: { readonly unloading: boolean }) => void

/** Looks at workbooks when nobody needs the page. Each report goes out once, also from a page that ends. */
export function createSpreadsheetFeatureCheckReporter(countFeatures: CountFeatures) {
  const check = createSpreadsheetFeatureChecker(countFeatures)
  // The callback itself is the key, so each report needs a function of its own while it is
  // pending.
  const pending = new Set<Send>()
  const settle = (send: Send, result: FeatureCheck): void => {
    // False when flush has already sent this report; the late result is then dropped.
    if (!pending.delete(send)) return
    // The listener is there just while reports are owed.
    if (pending.size === 0) removeEventListener("pagehide", flush)
    send(result, { unloading: false })
  }
  const flush = (): void => {
    removeEventListener("pagehide", flush)
    const sends = [...pending]
    // Emptied before anything is sent, so a check that ends later finds nothing left to settle.
    pending.clear()
    for (const send of sends) send({ features_checked: false }, { unloading: true })
  }
  return {
    report(saved: SavedWorkbooks, send: Send): void {
      if (pending.size === 0) addEventListener("pagehide", flush)
      pending.add(send)
      requestIdleCallback(() => {
        // The page may have ended before the idle moment came, and then counting would be wasted.
        if (!pending.has(send)) return
        check(saved).then(
          (result) => settle(send, result),
          () => settle(send, { features_checked: false })
        )
      })
    }
  }
}
