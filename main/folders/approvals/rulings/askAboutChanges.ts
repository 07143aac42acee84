/*
 * Builds a prompt of kind "change" and files it in the prompt list, without waiting for the
 * answer. Beside what the person sees, the record keeps what decideWorkChangeSet needs when the
 * call comes back: the offered folders, the project's id and a digest of the changes. How many
 * answers the person can choose from depends on whether there are folders to open, for the chat or
 * for its project.
 */
import { randomUUID } from "node:crypto"
import type { ApprovalOptionId } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { ApprovalMode } from "#shared/desktop/files-layer/approvals.ts"
import type { ChangeSetToRule } from "../../files-layer-host/index.ts"
import { type FolderSnapshot, offerProjectFolders } from "../../folder-access/index.ts"
import type { ChangeSetRuling } from "../../folder-rules/index.ts"
import type { CallToAnswer } from "../prompts/answers.ts"
import type { IsOutside } from "../summaries/Change.ts"
import { listFoldersToAuthorize } from "../summaries/foldersToAuthorize.ts"
import { toShownPath } from "../summaries/shownText.ts"
import { summarizeForApproval } from "../summaries/summarizeChanges.ts"
import type { ApprovalDeskOptions } from "./ApprovalDeskOptions.ts"
import { digestChanges } from "./digestChanges.ts"

/** Puts a change set to the person, with the folders that they may open by the same answer. */
export async function askAboutChanges(
  { prompts, owner, readChat, access }: ApprovalDeskOptions,
  {
    approvalMode,
    changeSet: { entries, mountedRoot },
    call: { toolCallId, toolName, argumentsHash },
    ruling: { reasons, isAllowForChatOffered },
    snapshot,
    isOutside
  }: {
    /** Under which it was ruled. */
    readonly approvalMode: ApprovalMode
    readonly changeSet: ChangeSetToRule
    readonly call: CallToAnswer
    readonly ruling: Extract<ChangeSetRuling, { readonly type: "ask" }>
    readonly snapshot: FolderSnapshot
    readonly isOutside: IsOutside
  }
): Promise<void> {
  const homeRealPath = await access.grants.readDisplayHomePath()
  const changes = { entries, mountedRoot, homeRealPath, isOutside }
  // Null, as when the ruling rules out an answer for the chat, skips offerChatFolders and leaves
  // offered null. Then only allow_once and reject remain.
  const folderPaths = isAllowForChatOffered ? listFoldersToAuthorize(changes) : null
  const offered = folderPaths && (await access.offerChatFolders({ folderPaths, snapshot }))
  // Tested on the folders offered to the chat, so the project option never appears without the one
  // for the chat.
  const isForProject = offered !== null && offerProjectFolders(snapshot, offered.folders) !== null
  const optionIds: readonly ApprovalOptionId[] = [
    "allow_once",
    // With nothing to open, it would be the same as once.
    ...(offered === null ? [] : ["allow_for_chat" as const]),
    ...(isForProject ? ["allow_for_project" as const] : []),
    "reject"
  ]
  // For display only. The folders that an answer opens are taken from offered in the record, with
  // their paths as they are.
  const chatFolders = (offered?.folders ?? []).map(({ absolutePath }) =>
    toShownPath(absolutePath, homeRealPath)
  )
  // The digest must come from the same entries as the summary, because an answer of the person's
  // own is later honoured only if the repeated call gives the same digest.
  prompts.ask({
    prompt: {
      promptId: randomUUID(),
      optionIds,
      chat: readChat(),
      kind: "change",
      summary: summarizeForApproval({ ...changes, chatFolders }),
      chatFolders
    },
    call: { toolCallId, toolName, argumentsHash },
    owner,
    askedAt: Date.now(),
    answer: null,
    offered: offered && { folders: offered.folders },
    approval: { approvalMode, reasons },
    ...(snapshot.project && { projectId: snapshot.project.projectId }),
    shownChangesDigest: digestChanges(entries)
  })
}
