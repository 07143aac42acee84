/*
 * Words the user's ruling on changes or on reads of protected files for the assistant: what was
 * decided, what it means for the computer and how to go on. Approvals add which later changes will
 * ask again. Rejections quote the user if there is something to quote, and the advice differs
 * accordingly. Nothing here keeps state; the text depends on the arguments alone.
 */
import { APPROVAL_MODES } from "#shared/desktop/files-layer/approvals.ts"
import type { ApprovalReasons, Verdict } from "#shared/desktop/files-layer/messages.ts"
import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import { quotePaths } from "../excluded-paths/protectedPathNotes.ts"

/** All notes are for the assistant, and name files by their mount paths. */
const APPROVED_ONCE_NOTES = {
  both: "Deletes, and changes outside the folders that the user has opened, ask again.",
  deletes: "Deletes ask again.",
  outsideChanges: "Changes outside the folders that the user has opened ask again.",
  allAndProtected:
    "Deletes, changes of protected files, and changes outside the folders that the user has opened ask again.",
  deletesAndProtected: "Deletes and changes of protected files ask again.",
  outsideAndProtected:
    "Changes of protected files, and changes outside the folders that the user has opened, ask again.",
  protectedChanges: "Changes of protected files ask again."
} as const

/**
 * Picked by the field and not by `type`, so a verdict that gains an `approvalMode` belongs here
 * too.
 */
type ApprovedOnce = Extract<Verdict, { readonly approvalMode: string }>

export function describeApprovedOnce({
  approvalMode,
  reasons
}: Pick<ApprovedOnce, "approvalMode" | "reasons">): string {
  // When every change asks, the reasons for this one make no difference to the next.
  const next =
    approvalMode === APPROVAL_MODES.askAlways
      ? "Every change asks."
      : describeWhatAsksAgain(reasons)
  return `The user approved these changes, this once. ${next}`
}

function describeWhatAsksAgain({
  hasDeletes,
  hasOutsideChanges,
  hasProtectedChanges
}: ApprovalReasons): string {
  // Whatever is not taken out by name lands in `withProtected`: the four notes that mention
  // protected files. A note added above without them must be taken out here as well.
  const { both, deletes, outsideChanges, ...withProtected } = APPROVED_ONCE_NOTES
  if (!hasProtectedChanges) {
    // With neither deletes nor protected changes this note is the fallback, whatever
    // `hasOutsideChanges` says.
    if (!hasDeletes) return outsideChanges
    return hasOutsideChanges ? both : deletes
  }
  // Deletes and protected changes without outside ones give `deletesAndProtected`: the note names
  // just the kinds that were in this approval.
  if (hasDeletes) {
    return hasOutsideChanges ? withProtected.allAndProtected : withProtected.deletesAndProtected
  }
  return hasOutsideChanges ? withProtected.outsideAndProtected : withProtected.protectedChanges
}

/** After an approval that opened folders for more than these changes. */
export function describeFolderAuthorization(
  mountPaths: readonly string[],
  scope: "chat" | "project"
): string {
  // One path reads "`a`", three read "`a`, `b` and `c`"; `isOne` also picks "it" or "them" at the
  // end of the sentence.
  const quoted = mountPaths.map((path) => `\`${path}\``)
  const isOne = quoted.length === 1
  const paths = isOne ? quoted[0]! : `${quoted.slice(0, -1).join(", ")} and ${quoted.at(-1)}`
  const where = scope === "chat" ? "this chat" : "every chat in this project on this computer"
  return `The user approved these changes and authorized ${paths} for ${where}, until the user removes ${isOne ? "it" : "them"}: changes there no longer ask, except deletes and protected files.`
}

/** For a call whose reads of protected files the user has declined. */
export function describeReadRejection({
  mountPaths,
  words
}: {
  readonly mountPaths: readonly string[]
  readonly words: string
}): string {
  const start = `The user declined reading ${quotePaths(mountPaths)}. Nothing was read.`
  // Without words the assistant carries on without the files; with words, these replace that
  // advice.
  const said = toSaidWords(words)
  return said === null
    ? `${start} Tell the user you didn't read these files and carry on without them. Don't ask again for them unless the user asks.`
    : `${start} They said: "${said}". Do what they asked instead, and don't ask again for these files unless the user asks.`
}

/** For changes that the user has declined. */
export function describeRejection(words: string): string {
  // Says first that nothing changed, so that the assistant doesn't build on changes it had asked
  // for. Unlike a declined read, silence here means to tell the user and stop repeating the
  // changes.
  const start = "The user declined these changes. Nothing changed on their computer."
  const said = toSaidWords(words)
  return said === null
    ? `${start} Tell the user so, and don't make them again unless the user asks.`
    : `${start} They said: "${said}". Do what they asked instead, and don't make these changes again unless the user asks.`
}

/** Null when the user has said nothing. */
const toSaidWords = (words: string): string | null => toOneLine(words) || null
