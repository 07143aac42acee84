import type { SavedWorkbooks } from "../saving/editBatch.ts"
import { compareSpreadsheetFeatures } from "./compareSpreadsheetFeatures.ts"
import {
  countSpreadsheetFeatures,
  type FeatureCensus,
  listPresentFeatures,
  type SpreadsheetFeatureKind
} from "./countSpreadsheetFeatures.ts"

export type FeatureCheck =
  | { readonly features_checked: false }
  | {
      readonly features_checked: true
      readonly features_present: readonly SpreadsheetFeatureKind[]
      readonly lost_feature_count: number
      readonly lost_feature_kinds: readonly SpreadsheetFeatureKind[]
    }

/** A save mostly starts from what the last one has made, whose features are known then. */
export function createSpreadsheetFeatureChecker(): (saved: SavedWorkbooks) => FeatureCheck {
  let last: { readonly workbook: string; readonly census: FeatureCensus | null } | null = null
  const count = (workbook: string): FeatureCensus | null => {
    if (last?.workbook !== workbook) last = { workbook, census: countSpreadsheetFeatures(workbook) }
    return last.census
  }
  return ({ baseWorkbookBase64, savedWorkbookBase64, edits }) => {
    const before = count(baseWorkbookBase64)
    const after = before && count(savedWorkbookBase64)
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
export function createSpreadsheetFeatureCheckReporter() {
  const check = createSpreadsheetFeatureChecker()
  const pending = new Set<Send>()
  const flush = (): void => {
    removeEventListener("pagehide", flush)
    const sends = [...pending]
    pending.clear()
    for (const send of sends) send({ features_checked: false }, { unloading: true })
  }
  const tryCheck = (saved: SavedWorkbooks): FeatureCheck => {
    try {
      return check(saved)
    } catch {
      return { features_checked: false }
    }
  }
  return {
    report(saved: SavedWorkbooks, send: Send): void {
      if (pending.size === 0) addEventListener("pagehide", flush)
      pending.add(send)
      requestIdleCallback(() => {
        if (!pending.delete(send)) return
        if (pending.size === 0) removeEventListener("pagehide", flush)
        send(tryCheck(saved), { unloading: false })
      })
    }
  }
}
