/*
 * Takes what the process asks about changes and protected reads to the ruling callbacks in the
 * options, and posts the verdict back under the question's request id. A verdict that lets the
 * process apply begins a second stage, in which the apply is followed until the process reports on
 * it. That report settles the apply, opens the folders that were approved along with it, and
 * leaves a promise that `afterSettling` hands to whoever must hold back the call's answer. Both
 * maps are keyed by call id, and their entries go once they are used.
 */
import {
  APPLYING_VERDICTS,
  type FromFilesLayer,
  type MessageToFilesLayer
} from "#shared/desktop/files-layer/messages.ts"
import { makeRoomForRecords } from "../folder-undo/index.ts"
import { afterTakingBack, type Applies } from "./Applies.ts"
import type {
  ApprovalDiagnostics,
  CallId,
  FilesLayerHostOptions,
  Ruling
} from "./hostInterfaces.ts"
import type { Requests } from "./Requests.ts"
import type { WorkerServices } from "./WorkerServices.ts"

/** Has somebody rule on what the process would change or read, and sees to what follows from it. */
export interface ChangeSetDesk {
  readonly ruleOnChangeSet: (message: FromFilesLayer<"change_set">) => Promise<void>
  readonly ruleOnProtectedReads: (message: FromFilesLayer<"protected_reads">) => Promise<void>
  readonly takeReport: (message: FromFilesLayer<"change_set_report">) => Promise<void>
  /** Resolves when a call's changes are filed, or back. */
  readonly afterSettling: (callId: CallId) => Promise<void>
}

type AddFolders = NonNullable<Ruling["addFolders"]>

export function createChangeSetDesk({
  options,
  requests,
  applies,
  services,
  post,
  isRunning
}: {
  readonly options: FilesLayerHostOptions
  readonly requests: Requests
  readonly applies: Applies
  readonly services: WorkerServices
  readonly post: (message: MessageToFilesLayer) => void
  /** False when the process won't apply anything any more. */
  readonly isRunning: () => boolean
}): ChangeSetDesk {
  const { log } = options
  // Filled by a ruling that approves more than the call, and emptied by that call's report
  // whatever its outcome.
  const folderAdds = new Map<CallId, AddFolders>()
  const settlements = new Map<CallId, Promise<void>>()

  function readAsker(callId: CallId) {
    const { call = null, recordedAnswer = null } = requests.get(callId) ?? {}
    return { call, recordedAnswer, mountedRoot: options.folderPath }
  }

  async function openFolders(callId: number, addFolders: AddFolders): Promise<void> {
    // A failed add becomes an empty list, so that the message still goes out to the process that
    // waits for it.
    const folders = await addFolders().catch((error: unknown) => {
      log.warn("Local Folder folders couldn't be added", { callId, error })
      return []
    })
    if (isRunning()) post({ kind: "change_set_folders_added", callId, folders })
  }

  return {
    async ruleOnChangeSet(question) {
      const { callId, requestId, entries } = question
      const changeSet = {
        ...question,
        ...readAsker(callId),
        reportApproval: (approval: ApprovalDiagnostics) => requests.note(callId, approval)
      }
      // A ruling that fails counts as undecided: the process gets an answer in any case, and
      // nobody's error passes for a yes.
      const ruling = await options.ruleOnChangeSet(changeSet).catch((error: unknown): Ruling => {
        log.warn("Local Folder change set ruling failed", { callId, error })
        return { verdict: { type: "undecided" } }
      })
      const { verdict, addFolders, onFinished } = ruling
      // Of a call that was cancelled just before. What it made may be what this one has read.
      await afterTakingBack()
      if (requests.get(callId) === undefined || !isRunning()) {
        // The client has taken the call back meanwhile, or the process has ended.
        onFinished?.()
        post({ kind: "ruled", requestId, verdict: { type: "undecided" } })
        return
      }
      const mayApply = APPLYING_VERDICTS.has(verdict.type)
      // Comes before the verdict is posted, so that the permission stands by the time the process
      // applies. `takeReport` withdraws it.
      if (mayApply) services.allowTrash(callId, entries)
      if (mayApply && options.undoFolder !== undefined) {
        // Without room the undo may suffer, but the approved change still goes ahead.
        await makeRoomForRecords(options.undoFolder).catch((error: unknown) => {
          log.warn("Local Folder undos couldn't make room", { callId, error })
        })
      }
      // Asked again because the call may have changed while room was made. Following has to begin
      // before the verdict is posted, or a quick report would find nothing to settle.
      if (mayApply && requests.isUnreported(callId)) {
        applies.follow(changeSet, ruling)
        // The process waits for these folders, also for none.
        const isForMore = verdict.type.startsWith("approved_for_")
        // "approved_for_chat" gets here and "approved_once" doesn't. A ruling without `addFolders`
        // gets one that yields an empty list.
        if (isForMore) folderAdds.set(callId, addFolders ?? (() => Promise.resolve([])))
      } else onFinished?.()
      post({ kind: "ruled", requestId, verdict })
    },

    async ruleOnProtectedReads(question) {
      const { callId, requestId } = question
      const verdict = await options
        .ruleOnProtectedReads({ ...question, ...readAsker(callId) })
        .catch((error: unknown) => {
          log.warn("Local Folder read ruling failed", { callId, error })
          return { type: "undecided" as const }
        })
      post({ kind: "ruled", requestId, verdict })
    },

    async takeReport(report) {
      const { toolName, callId, counts, bytes, outcome, unsyncedVersions } = report
      // Stands before the check below, so that the permission ends even with a report that isn't
      // taken.
      services.forgetTrash(callId)
      if (!requests.takeReport(callId)) return
      const decisionMs = Math.round(report.decisionMs)
      const applyMs = Math.round(report.applyMs)
      requests.note(callId, { decisionMs, applyMs, changeSetCounts: counts, changeSetBytes: bytes })
      const figures = { counts, bytes, decisionMs, applyMs }
      log.info("Local Folder change set finished", { toolName, callId, ...figures, outcome })
      if (unsyncedVersions !== undefined) {
        const count = unsyncedVersions
        log.warn("Local Folder previous versions not synced", { callId, count })
      }
      const settled = applies.settle(callId, outcome)
      // Nothing is awaited up to here once the report is taken, so an answer that follows it finds
      // the promise, even while folders are still being opened.
      settlements.set(callId, settled)
      const addFolders = folderAdds.get(callId)
      folderAdds.delete(callId)
      if (outcome === "applied" && addFolders) await openFolders(callId, addFolders)
      await settled
    },

    async afterSettling(callId) {
      // A call that changed nothing has no entry, and goes straight on.
      await settlements.get(callId)
      settlements.delete(callId)
    }
  }
}
