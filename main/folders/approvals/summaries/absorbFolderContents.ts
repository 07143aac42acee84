/*
 * Folds changes that lie inside a created, deleted or trashed folder into the change of that
 * folder, and adds their files to its count. It first gathers such folders, then drops what lies
 * below one, and finally copies the folders with their new counts, so the input stays unchanged.
 */
import type { ChangeAction } from "#shared/desktop/computer-access/ChangeTitle.ts"
import { rulesOf } from "../../mount-paths/index.ts"
import type { Change } from "./Change.ts"

/** What is done to a folder with all that it holds. */
const HOLDING_ACTIONS: ReadonlySet<ChangeAction> = new Set(["create", "delete", "trash"])

/** A folder that goes with three files in it is one change, and not four. */
export function absorbFolderContents(changes: readonly Change[]): readonly Change[] {
  const holders = new Map<string, Change>()
  for (const change of changes) {
    if (change.isFolder && HOLDING_ACTIONS.has(change.action) && change.diskPath !== null) {
      holders.set(toKey(change.action, change.diskPath), change)
    }
  }
  if (holders.size === 0) return changes
  const innerFileCounts = new Map<Change, number>()
  const topLevel = changes.filter((change) => {
    const holder = findOutermostHolder(change, holders)
    if (holder === null) return true
    // A nested folder adds its own inner files but not itself: below /a, a folder with 2 inner
    // files and one loose file add 3.
    const count = change.isFolder ? change.innerFileCount : 1
    innerFileCounts.set(holder, (innerFileCounts.get(holder) ?? 0) + count)
    return false
  })
  return Array.from(topLevel, (change) => {
    const count = innerFileCounts.get(change) ?? 0
    return count === 0 ? change : { ...change, innerFileCount: change.innerFileCount + count }
  })
}

function findOutermostHolder(
  { action, diskPath }: Change,
  holders: ReadonlyMap<string, Change>
): Change | null {
  if (diskPath === null || !HOLDING_ACTIONS.has(action)) return null
  const rules = rulesOf(diskPath)
  let outermost: Change | null = null
  let below = diskPath
  for (;;) {
    const folder = rules.dirname(below)
    if (folder === below) return outermost
    // Climbs on to the root, because a nearer holder is itself absorbed and a count given to it
    // would be lost.
    outermost = holders.get(toKey(action, folder)) ?? outermost
    below = folder
  }
}

/**
 * With the action in the key, a delete inside a trashed folder stays a change of its own.
 */
function toKey(action: ChangeAction, diskPath: string): string {
  return `${action}:${diskPath}`
}
