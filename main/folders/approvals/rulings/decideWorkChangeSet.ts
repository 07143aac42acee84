/*
 * Rules on a change set in a fixed order: refusals that no answer can lift, then an answer already
 * given, then the folder rules and tiers, and last a question to the person. A ruling is a verdict
 * with optional follow-ups: addFolders opens folders after a wider answer, and readUndoTitle is
 * added where the verdict lets the changes apply. Once a prompt is filed the verdict is
 * awaiting_approval, and the answer arrives as the answered record of a later ruling.
 */
import { Schema } from "effect"
import { FiledChangeTitle } from "#shared/desktop/computer-access/ChangeTitle.ts"
import { FOLDER_TIERS } from "#shared/desktop/files-layer/approvals.ts"
import { APPLYING_VERDICTS, type Verdict } from "#shared/desktop/files-layer/messages.ts"
import type { ChangeSetToRule, Ruling } from "../../files-layer-host/index.ts"
import { listGrantedFolders } from "../../folder-access/index.ts"
import {
  createOutsideCheck,
  readChangeSetTier,
  ruleOnChangeSet,
  touchesFolder
} from "../../folder-rules/index.ts"
import { lookUpNameFoldings } from "../../mount-paths/index.ts"
import { type AnsweredRecord, isCovering, type OwnAnswer } from "../prompts/ApprovalRecord.ts"
import { summarizeForUndo } from "../summaries/summarizeChanges.ts"
import type { ApprovalDeskOptions } from "./ApprovalDeskOptions.ts"
import { askAboutChanges } from "./askAboutChanges.ts"
import { describeApproval } from "./describeApproval.ts"
import { digestChanges } from "./digestChanges.ts"
import { readTieredFolders } from "./readTieredFolders.ts"

const encodeTitle = Schema.encodeSync(FiledChangeTitle)

/** Decides whether the assistant may make its changes, or has the person decide. */
export async function decideWorkChangeSet(
  options: ApprovalDeskOptions,
  changeSet: ChangeSetToRule,
  /** The person's answer to the same call, if it was asked about. */
  answered: AnsweredRecord | null
): Promise<Ruling> {
  const ruling = await decideWorkVerdict(options, changeSet, answered)
  if (!APPLYING_VERDICTS.has(ruling.verdict.type)) return ruling
  const { entries, mountedRoot } = changeSet
  return {
    ...ruling,
    async readUndoTitle() {
      const homeRealPath = await options.access.grants.readDisplayHomePath()
      return encodeTitle(summarizeForUndo({ entries, mountedRoot, homeRealPath }))
    }
  }
}

/** What nobody can approve comes first, then the person's answer, then the rules. */
async function decideWorkVerdict(
  options: ApprovalDeskOptions,
  changeSet: ChangeSetToRule,
  answered: AnsweredRecord | null
): Promise<Ruling> {
  const { owner, access, log } = options
  const { entries, stagingFolders, mountedRoot, nameFoldings, call } = changeSet
  const foldingIn = lookUpNameFoldings({ nameFoldings, mountedRoot })
  const changes = { entries, stagingFolders, mountedRoot, foldingIn }

  const oskaFolders = await options.listOskaDataFolders()
  const oskaFolder = oskaFolders.find((folder) => touchesFolder({ ...changes, folder }))
  if (oskaFolder !== undefined) return only({ type: "oska_data_refused", folder: oskaFolder })

  const snapshot = await access.readFolders(options.readChat(), owner)
  const tieredFolders = readTieredFolders(access.store, owner)
  const tier = readChangeSetTier({ ...changes, tieredFolders })
  if (tier.type === FOLDER_TIERS.readOnly) {
    return only({ type: "read_only_refused", folder: tier.folder })
  }

  const authorizedFolders = listGrantedFolders(snapshot).map(({ absolutePath }) => absolutePath)
  const approvalMode = options.readApprovalMode()
  // Keeps the mode and the changes fixed and varies only the folders, so an answer can be tested
  // as if its folders were already open.
  const ruleWith = (folders: readonly string[]) =>
    ruleOnChangeSet({ ...changes, approvalMode, authorizedFolders: folders })

  if (answered !== null) {
    const { answer } = answered
    if (isCovering(answer)) {
      // A covering answer carries folders instead of an option, and counts only if the rules apply
      // the changes with those folders added. With /a authorized and /b in the answer, a change in
      // /c that the rules would still ask about falls through and is ruled on afresh.
      if (ruleWith([...authorizedFolders, ...answer.folders]).type === "apply") {
        const approval = describeApproval(answered)
        log.info("Local Folder approval prompt ended", { kind: "change", ...approval })
        // The desk handed this answer over with an empty approval, since it could not yet tell
        // whether it covers the call. The details can only be reported here.
        changeSet.reportApproval?.(approval)
        return only({ type: "apply" })
      }
    } else if (answered.shownChangesDigest === digestChanges(entries)) {
      // Reached only while the digest matches what was shown. Digits in the names of new,
      // unprotected files don't count: report-12.txt and report-13.txt both become report-0.txt,
      // so a repeated call with a new number still matches.
      return toApprovedRuling(options, answered, answer)
    }
    // What the call would do by now is not what the person has allowed.
    log.info("Local Folder approval prompt dropped", options.readRequestIds())
  }

  // Uses the authorized folders alone, so a dropped answer has no influence from here on.
  const ruling = ruleWith(authorizedFolders)
  const isAutoApproved =
    tier.type === FOLDER_TIERS.autoApprove && (await access.readPolicy()).autoApproveAllowed
  // The tier can turn a question into an approval only if the policy allows it, and never for
  // protected changes: those go on to the person even in an auto-approved folder.
  if (ruling.type === "apply" || (isAutoApproved && !ruling.reasons.hasProtectedChanges)) {
    return only({ type: "apply" })
  }
  if (call?.isInsideProgram) return only({ type: "inside_program" })
  const toolCallId = call?.toolCallId
  // Nobody would come back for the answer.
  if (!call || toolCallId === undefined) return only({ type: "undecided" })
  const isOutside = createOutsideCheck({ authorizedFolders, foldingIn })
  const asking = {
    approvalMode,
    changeSet,
    call: { ...call, toolCallId },
    ruling,
    snapshot,
    isOutside
  }
  await askAboutChanges(options, asking)
  return only({ type: "awaiting_approval" })
}

function toApprovedRuling(
  { owner, readChat, access }: ApprovalDeskOptions,
  { approval, offered, projectId }: AnsweredRecord,
  { optionId }: OwnAnswer
): Ruling {
  // Without an offer the list is empty, and both versions of addFolders then open nothing.
  const folders = offered?.folders ?? []
  switch (optionId) {
    case "allow_for_chat":
      return {
        verdict: { type: "approved_for_chat", ...approval },
        // Folders are opened when this is called, not when the verdict is given. The chat is read
        // at that moment, since a draft may have become a chat by then.
        addFolders: async () =>
          folders.length === 0 ? [] : access.authorizeChatFolders({ owner, folders }, readChat())
      }
    case "allow_for_project":
      return {
        verdict: { type: "approved_for_project", ...approval },
        async addFolders() {
          const snapshot = await access.readFolders(readChat(), owner)
          const { project } = snapshot
          // The chat may have gone to another project since.
          return folders.length === 0 || project === null || project.projectId !== projectId
            ? []
            : access.authorizeProjectFolders({ project, folders }, snapshot)
        }
      }
    default:
      // Serves allow_once. A reject does not get here through the desk, which turns it into a
      // rejected answer and looks up records only for approved ones.
      return only({ type: "approved_once", ...approval })
  }
}

const only = (verdict: Verdict): Ruling => ({ verdict })
