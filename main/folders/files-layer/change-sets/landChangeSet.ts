/*
 * Carries out the changes that a tool call has gathered. The rules and the free space come first,
 * then the decision, then a second look at the disk, and only then the apply. Each step can end
 * the call: refusals and failures become an answer for the assistant, and a cancelled call throws
 * instead. Once the decision is in, every way out reports its outcome to the host first. An
 * approval can add a note to the tool's own result.
 */
import { join } from "node:path"
import type { ChangeSet, ChangeSetEntry } from "#shared/desktop/files-layer/ChangeSet.ts"
import type { FileToolResult } from "#shared/desktop/files-layer/fileTools.ts"
import { LOCAL_MOUNT_PATH } from "#shared/desktop/files-layer/MountedRoot.ts"
import { formatByteSize } from "#shared/helpers/values/formatByteSize.ts"
import { messageOf } from "#shared/helpers/values/messageOf.ts"
import { whenAborted } from "../../../base/waits/index.ts"
import { toApplyRecordsName } from "../../apply-records/index.ts"
import {
  addNote,
  admitChangeSet,
  captureChangeIdentities,
  CHANGE_SET_FAILURE_CODES,
  type ChangeSetDecision,
  describeFolderAuthorization,
  toChangeSetDecision
} from "../../folder-rules/index.ts"
import { toFolderPath, toLocalMountPath } from "../../mount-paths/index.ts"
import { type ApplyOutcome, applyChangeSet } from "../apply/applyChangeSet.ts"
import type { ToolCall } from "../calls/ToolCall.ts"
import { ToolCallCancelledError } from "../calls/toolErrors.ts"
import { addProtectedOnDisk } from "./addProtectedOnDisk.ts"
import { decide } from "./decide.ts"
import {
  describeRefusal,
  type Refusal,
  type RefusingDecision,
  toFailure
} from "./describeRefusal.ts"
import { type Conflict, findConflict } from "./findConflict.ts"
import { createSpaceVolumes, findSpaceShortage } from "./findSpaceShortage.ts"
import { reportChangeSet, type SettledChangeSet } from "./reportChangeSet.ts"

const { conflict: CONFLICT, noSpace: NO_SPACE, notApplied: NOT_APPLIED } = CHANGE_SET_FAILURE_CODES

/** Has what a call would change ruled on, and changes it if it may. Gives the call's answer. */
export async function landChangeSet({
  call,
  changeSet,
  readPendingBytes,
  result
}: {
  readonly call: ToolCall
  readonly changeSet: ChangeSet
  readonly readPendingBytes: (entry: ChangeSetEntry) => Uint8Array
  /** What the tool says when all is well. */
  readonly result: FileToolResult
}): Promise<FileToolResult> {
  const { session, toolName, request } = call
  const { folder, realNames, undoFolder } = session
  const protectedPaths = admitChangeSet({ changeSet, ...session.rules })
  const shortage = await findShortage(call, changeSet)
  if (shortage !== null) return toFailure(shortage, toolName)

  // Has to come before `decide`, which may wait long. The function it gives is called after the
  // decision and names a path that was replaced in the meantime.
  const findReplaced = await captureChangeIdentities(folder, changeSet)
  // The host knows calls by their number: nobody else could take back what is left half done.
  const records =
    undoFolder !== undefined && typeof request?.id === "number"
      ? toApplyRecordsName(Date.now())
      : undefined
  const askedAt = performance.now()
  const verdict = await decide({
    call,
    changeSet,
    protectedEntries: addProtectedOnDisk({ changeSet, protectedPaths }),
    records
  })
  const decidedAt = performance.now()
  // Measures `applyMs` at the moment it is called. Asked at 1000, decided at 5000 and settled at
  // 5200 gives a `decisionMs` of 4000 and an `applyMs` of 200.
  const settle = (settled: Omit<SettledChangeSet, "decisionMs" | "applyMs">) =>
    reportChangeSet({
      call,
      changeSet,
      settled: {
        ...settled,
        decisionMs: decidedAt - askedAt,
        applyMs: performance.now() - decidedAt
      }
    })
  const refuse = (refusal: Refusal) => {
    settle({ outcome: refusal.outcome })
    return toFailure(refusal, toolName)
  }
  if (verdict === "cancelled") {
    settle({ outcome: "cancelled" })
    throw new ToolCallCancelledError()
  }
  const decision = verdict === "failed" ? verdict : toChangeSetDecision(verdict, realNames.root)
  // From here on `decision` is narrowed to an approving one, which `describeApproval` relies on.
  if (!isApplying(decision)) return refuse(describeRefusal(decision))

  // What was true before the decision may be so no longer, so both checks run after it and right
  // before the apply. If both find something, the replaced path is the one that gets named.
  const [replacedPath, found] = await Promise.all([findReplaced(), findConflict(changeSet, folder)])
  const conflict = toConflict(replacedPath) ?? found
  if (conflict !== null) return refuse(describeConflict(conflict))

  const outcome = await applyChangeSet({
    changeSet,
    folder,
    readPendingBytes,
    recordsFolder:
      undoFolder === undefined || records === undefined ? null : join(undoFolder, records),
    signal: call.signal,
    moveToTrash: (path) => moveToTrash(call, path)
  }).catch(
    // It had not begun yet: there was no room for its records, for example.
    (error: unknown): ApplyOutcome => ({ type: "failed", path: LOCAL_MOUNT_PATH, error })
  )
  // With `records` the message says that the changes were taken back, without them that they stay.
  // A rejected apply ends here too, as a failure at the mount itself.
  if (outcome.type === "failed") return refuse(describeFailure(outcome, records !== undefined))
  if (outcome.type === "cancelled") {
    settle({ outcome: "cancelled" })
    throw new ToolCallCancelledError()
  }
  const { unsyncedVersions } = outcome
  const isForMore = decision !== "apply" && decision.type !== "approved"
  // Whoever waits for the folders has to listen before the host hears that they can be opened.
  const added = isForMore ? readAddedFolders(call) : Promise.resolve([])
  // Must stay between the start of `readAddedFolders` and the `await` of what it gives. The count
  // of unsynced versions is left out when it is zero.
  settle({ outcome: "applied", ...(unsyncedVersions > 0 && { unsyncedVersions }) })
  const note = describeApproval(decision, await added)
  return note === null ? result : addNote({ result, toolName, note })
}

/** What the assistant hears of the user's answer. */
function describeApproval(
  decision: ApplyingDecision,
  addedFolders: readonly string[]
): string | null {
  if (decision === "apply") return null
  if (decision.type === "approved") return decision.note
  if (addedFolders.length === 0) return null
  const scope = decision.type === "approved_for_chat" ? "chat" : "project"
  return describeFolderAuthorization(addedFolders, scope)
}

/**
 * Derived by exclusion, while `APPLYING_TYPES` is a list of plain strings that the compiler
 * doesn't compare with it. A new kind of approval has to be added there too, or `isApplying` turns
 * it down.
 */
type ApplyingDecision = Exclude<ChangeSetDecision, RefusingDecision>

function isApplying(decision: ChangeSetDecision | "failed" | null): decision is ApplyingDecision {
  if (decision === null || decision === "failed" || decision === "refuse") return false
  return decision === "apply" || APPLYING_TYPES.has(decision.type)
}
const APPLYING_TYPES: ReadonlySet<string> = new Set([
  "approved",
  "approved_for_chat",
  "approved_for_project"
])

async function findShortage(
  { session: { folder, realNames, volumes } }: ToolCall,
  changeSet: ChangeSet
): Promise<Refusal | null> {
  const shortage = await findSpaceShortage({
    changeSet,
    volumes: createSpaceVolumes(realNames.root, volumes),
    // A path with nothing on disk counts as zero bytes.
    readSize: async (mountPath) => (await folder.lstat(toFolderPath(mountPath)))?.size ?? 0
  })
  return (
    shortage && {
      outcome: "no_space",
      code: NO_SPACE,
      message: `The user's disk has no room for ${formatByteSize(shortage.newBytes)} more. Nothing changed on their computer. Tell the user.`
    }
  )
}

/**
 * Gives an identity mismatch the shape of what `findConflict` finds, so that one message serves
 * both.
 */
function toConflict(replacedPath: string | null): Conflict | null {
  return replacedPath === null
    ? null
    : { type: "conflict", path: replacedPath, reason: "was replaced by somebody else" }
}

function describeConflict({ path, reason }: Conflict): Refusal {
  return {
    outcome: "conflict",
    code: CONFLICT,
    message: `\`${path}\` ${reason}, so nothing changed on the user's computer. Look at it again before you repeat the call.`
  }
}

/** The answer waits in the host until all is taken back. */
function describeFailure(
  { path, error }: Extract<ApplyOutcome, { readonly type: "failed" }>,
  isTakenBack: boolean
): Refusal {
  const message = messageOf(error)
  // Paths of the disk follow between quotes, also those of the app's own folders.
  const [reason = ""] = message.split(/,? '/)
  const state = isTakenBack
    ? "What was done until then was taken back."
    : "What was done until then stays, so look at the files."
  return {
    outcome: "failed",
    code: NOT_APPLIED,
    message: `The changes couldn't be made: at \`${path}\`, ${reason}. ${state}`
  }
}

async function moveToTrash({ session, request }: ToolCall, path: string): Promise<void> {
  // Without a request there is no id to ask the host with, so the move counts as refused. Every
  // outcome but "trashed" throws, so that the apply learns of it.
  const outcome = request ? await session.host.moveToTrash({ callId: request.id, path }) : "refused"
  if (outcome !== "trashed") throw new Error(TRASH_FAILURES[outcome])
}
const TRASH_FAILURES = {
  refused: "it can't be moved to the Trash",
  failed: "the Trash of the user's computer didn't take it",
  timed_out: "the Trash of the user's computer took too long"
} as const

/** The folders that the host has opened with the user's approval, as the assistant names them. */
async function readAddedFolders({
  session,
  request,
  signal
}: ToolCall): Promise<readonly string[]> {
  if (typeof request?.id !== "number") return []
  // No `await` may come before this: an async function runs at once up to its first one, and so
  // the listening has begun when the caller reports. The changes are already made by now, so an
  // abort ends only the wait, and the answer then names no folders.
  const folders = await Promise.race([
    session.host.foldersAddedAfter(request.id),
    whenAborted(signal)
  ])
  // `flatMap` drops a folder that has no mount path, because the empty array adds nothing.
  return (folders ?? []).flatMap((folder) => toLocalMountPath(folder, session.realNames.root) ?? [])
}
