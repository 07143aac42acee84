/*
 * Turns a verdict into what the files layer does next, once for change sets and once for reads of
 * protected files. Both switches take the same `Verdict` and share the waiting states; what
 * concerns only the other side falls to `default`, which is null for changes and "undecided" for
 * reads. Folders of the disk leave here as mount paths.
 */
import type { Verdict } from "#shared/desktop/files-layer/messages.ts"
import { LOCAL_MOUNT_PATH, type MountedRoot } from "#shared/desktop/files-layer/MountedRoot.ts"
import { toLocalMountPath } from "../../mount-paths/index.ts"
import { describeApprovedOnce } from "./approvalNotes.ts"

type ApprovedForMore = Extract<Verdict, { readonly approvalMode: string }> & {
  readonly type: "approved_for_chat" | "approved_for_project"
}

/** What the files layer does about a change set. It applies it after the first four only. */
export type ChangeSetDecision =
  | "apply"
  | { readonly type: "approved"; readonly note: string }
  | ApprovedForMore
  | "refuse"
  | { readonly type: "rejected"; readonly words: string }
  | {
      readonly type: "oska_data_refused" | "read_only_refused"
      readonly mountPath: string
    }
  | { readonly type: "awaiting_approval" | "inside_program" | "protected_change_differs" }

/** Null for a verdict that says nothing of a change set. */
export function toChangeSetDecision(
  verdict: Verdict,
  mountedRoot: MountedRoot
): ChangeSetDecision | null {
  switch (verdict.type) {
    case "apply":
      return "apply"
    case "approved_once":
      return { type: "approved", note: describeApprovedOnce(verdict) }
    case "rejected":
      // Only missing `words` give the bare "refuse"; an empty string still counts as a rejection
      // with words.
      return verdict.words === undefined ? "refuse" : { type: "rejected", words: verdict.words }
    case "oska_data_refused":
    case "read_only_refused": {
      // A folder without a mount path is named by the mount's root, so the decision still has a
      // path to show.
      const mountPath = toLocalMountPath(verdict.folder, mountedRoot) ?? LOCAL_MOUNT_PATH
      return { type: verdict.type, mountPath }
    }
    case "awaiting_approval":
    case "inside_program":
    case "protected_change_differs":
      return { type: verdict.type }
    case "approved_for_chat":
    case "approved_for_project":
      // Keeps all fields of the verdict, where an approval for once is reduced to its note.
      return { ...verdict, type: verdict.type }
    default:
      return null
  }
}

/** What becomes of reads of protected files. */
export type ReadDecision =
  | { readonly type: "awaiting_approval" | "inside_program" | "undecided" }
  | { readonly type: "read_declined"; readonly paths: readonly string[] }

/**
 * One object serves all callers, so nobody may change it.
 */
const UNDECIDED_READS: ReadDecision = { type: "undecided" }

export function toReadDecision(verdict: Verdict): ReadDecision {
  switch (verdict.type) {
    case "awaiting_approval":
    case "inside_program":
      return { type: verdict.type }
    case "read_declined":
      return { type: verdict.type, paths: verdict.paths }
    default:
      return UNDECIDED_READS
  }
}
