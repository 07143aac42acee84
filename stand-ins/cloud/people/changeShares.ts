/*
 * Works out a new list of shares: those with a changed subject go, and the added ones follow at
 * the end.
 */
import { isDeepStrictEqual } from "node:util"
import type { ShareChange } from "#shared/service/shares.ts"

export interface SharesChange {
  readonly add: readonly ShareChange[]
  readonly remove: readonly ShareChange[]
}

/** Whoever is given something has that alone, whatever it was before. */
export function changeShares(
  shares: readonly ShareChange[],
  { add, remove }: SharesChange
): readonly ShareChange[] {
  // Subjects are objects, so their contents are compared; the relation plays no part.
  const isChanged = ({ subject }: ShareChange): boolean =>
    [...remove, ...add].some((change) => isDeepStrictEqual(change.subject, subject))
  return [...shares.filter((share) => !isChanged(share)), ...add]
}
