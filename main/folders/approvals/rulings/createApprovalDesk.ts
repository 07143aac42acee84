import type { FilesLayerHostOptions, TakenAnswer } from "../../files-layer-host/index.ts"
import { type AnsweredRecord, isCovering } from "../prompts/ApprovalRecord.ts"
import type { ApprovalDeskOptions } from "./ApprovalDeskOptions.ts"
import { decideProtectedReads } from "./decideProtectedReads.ts"
import { decideWorkChangeSet } from "./decideWorkChangeSet.ts"
import { describeApproval } from "./describeApproval.ts"

export type ApprovalDesk = Required<
  Pick<FilesLayerHostOptions, "takeRecordedAnswer" | "ruleOnChangeSet" | "ruleOnProtectedReads">
>

/** Speaks for the person in one session of the files layer: asks them, and answers with what they chose. */
export function createApprovalDesk(options: ApprovalDeskOptions): ApprovalDesk {
  const { prompts, owner, readChat, access, log } = options
  /** The host hands an answer back with what the call then wants to change. */
  const records = new WeakMap<TakenAnswer, AnsweredRecord>()

  function toTakenAnswer(record: AnsweredRecord): TakenAnswer | null {
    const { answer, prompt, askedProtectedFiles: files = [] } = record
    const isRead = prompt.kind === "read"
    // Whether it still covers the call is known once the call tells its changes.
    if (isCovering(answer)) return isRead ? null : { type: "approved", approval: {} }
    const approval = describeApproval(record)
    log.info("Local Folder approval prompt ended", { kind: prompt.kind, ...approval })
    const words = answer.words === undefined ? {} : { words: answer.words }
    if (!isRead) {
      return answer.optionId === "reject"
        ? { type: "rejected", approval, ...words }
        : { type: "approved", approval }
    }
    if (answer.optionId !== "allow_once") return { type: "read_denied", files, approval, ...words }
    const key = readChat()
    const approvedFiles = access.store.addApprovedProtectedFiles({ key, owner, files })
    options.shareApprovedFiles(key, approvedFiles)
    return { type: "read_allowed", approval }
  }

  return {
    async takeRecordedAnswer(call) {
      const record = prompts.takeRecordedAnswer(call, owner)
      const taken = record && toTakenAnswer(record)
      if (record && taken) records.set(taken, record)
      return taken
    },

    ruleOnChangeSet(changeSet) {
      const { recordedAnswer } = changeSet
      // An answer about reading says nothing of changes.
      const isAboutChanges = recordedAnswer?.type === "approved"
      const answered = isAboutChanges ? records.get(recordedAnswer) : undefined
      return decideWorkChangeSet(options, changeSet, answered ?? null)
    },

    ruleOnProtectedReads: (reads) => decideProtectedReads(options, reads)
  }
}
