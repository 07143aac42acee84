import {
  changeGroupOrder,
  type ChangeGroup,
  type GitChange
} from "#shared/desktop/modules/index.ts"
import { changesIn, countChanges } from "./localChanges.ts"
import type { Status } from "./readStatus.ts"
import { toShownChanges } from "./toShownChanges.ts"

/** What is shown of a working copy's changes, and how many there are. */
export function shownLocalChanges(status: Status): {
  readonly changes: readonly GitChange[]
  readonly counts: Readonly<Record<ChangeGroup, number>>
} {
  const counts = countChanges(status)
  const groups = changeGroupOrder.map((group) => ({
    count: counts[group],
    changes: changesIn(group, status)
  }))
  return { changes: toShownChanges(groups), counts }
}
