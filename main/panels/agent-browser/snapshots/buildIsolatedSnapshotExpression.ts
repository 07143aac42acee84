import type { BrowserSnapshotOptions } from "../service/pageOperations.ts"
import { pageExpression } from "./pageExpression.ts"

/** Elements and texts that one look at a page takes in. */
const BROWSER_SNAPSHOT_MAX_NODES = 100_000
/** So many snapshots can be acted on. The page keeps their elements for as long. */
export const BROWSER_SNAPSHOT_MAX_GENERATIONS = 8

export function buildIsolatedSnapshotExpression(
  snapshotId: string,
  options: BrowserSnapshotOptions,
  scopeSnapshotId?: string,
  minSnapshotOrder?: number,
  protectedSnapshotId?: string
): string {
  return pageExpression("extractIsolatedPageSnapshot", {
    scopeRef: options.scopeRef,
    scopeSnapshotId: scopeSnapshotId ?? options.snapshotId,
    find: options.find?.trim() || undefined,
    interactiveOnly: options.interactiveOnly,
    viewportOnly: options.viewportOnly,
    includeUrls: options.includeUrls,
    maxChars: options.maxChars,
    snapshotId,
    protectedSnapshotId,
    minSnapshotOrder,
    maxNodes: BROWSER_SNAPSHOT_MAX_NODES,
    maxGenerations: BROWSER_SNAPSHOT_MAX_GENERATIONS
  })
}
