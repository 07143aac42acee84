/*
 * Works out from a change set alone why the user might have to be asked, and then whether to ask.
 * The reasons come first, since both the protected-files check and the rule of the approval mode
 * read them, and they go along with the question. The outside check is built once for a ruling
 * from the authorized folders and the folding, and can also be used without a ruling.
 */
import { type ApprovalMode, APPROVAL_MODES } from "#shared/desktop/files-layer/approvals.ts"
import type { ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import { traitsOf } from "#shared/desktop/files-layer/changeSetEntryTraits.ts"
import type { ApprovalReasons } from "#shared/desktop/files-layer/messages.ts"
import type { MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import type { FoldingIn } from "../../mount-paths/index.ts"
import { type ChangedPath, listChangedPaths, toStagingEntries } from "./changedPaths.ts"
import { holdsChange, toHoldingFolder } from "./findHolders.ts"

interface ApprovalModeRule {
  readonly asks: (reasons: ApprovalReasons) => boolean
  /** The user may allow the rest of the chat with the same answer. */
  readonly isAllowForChatOffered: boolean
}

/**
 * None of these rules looks at `hasProtectedChanges`. Whoever uses them directly has to settle
 * that first, as `ruleOnChangeSet` does.
 */
export const APPROVAL_MODE_RULES: Readonly<Record<ApprovalMode, ApprovalModeRule>> = {
  [APPROVAL_MODES.askAlways]: { asks: () => true, isAllowForChatOffered: false },
  [APPROVAL_MODES.acceptEdits]: {
    asks: ({ hasDeletes, hasOutsideChanges }) => hasDeletes || hasOutsideChanges,
    isAllowForChatOffered: true
  },
  [APPROVAL_MODES.acceptAll]: {
    asks: ({ hasOutsideChanges }) => hasOutsideChanges,
    isAllowForChatOffered: true
  }
}

export type ChangeSetRuling =
  | { readonly type: "apply" }
  | {
      readonly type: "ask"
      readonly reasons: ApprovalReasons
      readonly isAllowForChatOffered: boolean
    }

/** Whether a change set may be applied without a word of the user. Knows nothing of what they set for folders. */
export function ruleOnChangeSet({
  entries,
  stagingFolders,
  mountedRoot,
  authorizedFolders,
  approvalMode,
  foldingIn
}: {
  readonly entries: readonly ChangeSetEntry[]
  /** Mount paths. */
  readonly stagingFolders: readonly string[]
  readonly mountedRoot: MountedRoot
  /** Of the disk. */
  readonly authorizedFolders: readonly string[]
  readonly approvalMode: ApprovalMode
  readonly foldingIn: FoldingIn
}): ChangeSetRuling {
  const isOutside = createOutsideCheck({ authorizedFolders, foldingIn })
  // Staging folders count for their place only, so a temporary name outside asks even when all
  // entries lie inside.
  const reasons = {
    hasDeletes: entries.some((entry) => traitsOf(entry).isRemoval),
    hasOutsideChanges: [...entries, ...toStagingEntries(stagingFolders)].some((entry) =>
      listChangedPaths(entry, mountedRoot).some(isOutside)
    ),
    hasProtectedChanges: entries.some((entry) => entry.isProtected === true)
  }
  // This has to come before the mode is looked up: under `acceptAll`, a protected file in an
  // authorized folder would otherwise be applied without a question.
  if (reasons.hasProtectedChanges) return { type: "ask", reasons, isAllowForChatOffered: false }
  const { asks, isAllowForChatOffered } = APPROVAL_MODE_RULES[approvalMode]
  return asks(reasons) ? { type: "ask", reasons, isAllowForChatOffered } : { type: "apply" }
}

/** Tells of a change whether it lies outside of all folders that the user has opened. */
export function createOutsideCheck({
  authorizedFolders,
  foldingIn
}: {
  readonly authorizedFolders: readonly string[]
  readonly foldingIn: FoldingIn
}): (changed: ChangedPath) => boolean {
  // A folder for which `toHoldingFolder` gives nothing is dropped. With none left, each change
  // counts as outside.
  const folders = authorizedFolders.flatMap((folder) => toHoldingFolder(folder, foldingIn) ?? [])
  return (changed) => !folders.some((folder) => holdsChange(folder, changed))
}
