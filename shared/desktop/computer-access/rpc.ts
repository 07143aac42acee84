import { Schema } from "effect"
import { Rpc, RpcGroup } from "effect/rpc"
import {
  AnsweredPrompt,
  ApprovalPromptAnswer,
  HeldApprovalPrompt,
  PageFailure
} from "./ApprovalPrompt.ts"
import { DesktopFolderAccessChannels } from "./folderAccess.ts"
import { FolderSettingsRpcs } from "./folderSettings.ts"
import { ChangeSetUndoRejected, UndoResult, UndoRow } from "./UndoRow.ts"

/** What people are asked before the assistant changes their files, or reads protected ones. */
export class ApprovalPromptRpcs extends RpcGroup.make(
  /** All that wait, in the order in which they were asked. */
  Rpc.make("computerAccess.approvalPrompts", {
    /** Without it the page gets no questions about reading, and nobody else does either. */
    payload: { canShowReadPrompts: Schema.optionalKey(Schema.Boolean) },
    success: Schema.Array(HeldApprovalPrompt),
    stream: true
  }),
  /** False when the prompt has gone, or somebody has answered it before. */
  Rpc.make("computerAccess.answerApprovalPrompt", {
    payload: ApprovalPromptAnswer,
    success: Schema.Boolean
  }),
  /** The service didn't take these answers: the person is asked again. */
  Rpc.make("computerAccess.clearApprovalPromptAnswers", {
    payload: { answers: Schema.Array(AnsweredPrompt) }
  }),
  /** A prompt of a draft belongs to the chat that the draft has become. */
  Rpc.make("computerAccess.refileApprovalPrompt", {
    payload: { promptId: Schema.String, chatId: Schema.String }
  }),
  /** Nobody waits for the answers any more. */
  Rpc.make("computerAccess.closeApprovalPrompts", {
    payload: { chatId: Schema.String, toolCallIds: Schema.Array(Schema.String) }
  }),
  Rpc.make("computerAccess.reportPageFailure", { payload: PageFailure })
) {}

/** Takes back what the assistant did to people's files. */
export class ChangeSetUndoRpcs extends RpcGroup.make(
  /** Null while nobody can tell. */
  Rpc.make("computerAccess.changeSetUndos", {
    payload: { chatId: Schema.String },
    success: Schema.NullOr(Schema.Array(UndoRow)),
    stream: true
  }),
  Rpc.make("computerAccess.undoChangeSet", {
    payload: { chatId: Schema.String, toolCallId: Schema.String },
    success: UndoResult,
    error: ChangeSetUndoRejected
  })
) {}

/** The assistant on this computer, as pages have to do with it. Each group is answered by a room of its own. */
export const DesktopFolderAccessRpcs = ApprovalPromptRpcs.merge(
  ChangeSetUndoRpcs,
  DesktopFolderAccessChannels,
  FolderSettingsRpcs
)
