import { Schema } from "effect"
import {
  ApprovalOptionId,
  ChangePrompt,
  type HeldApprovalPrompt,
  ReadPrompt
} from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import { AuthorizedFolder } from "#shared/desktop/computer-access/AuthorizedFolder.ts"
import { FolderAccessOwner } from "#shared/desktop/computer-access/FolderAccessOwner.ts"
import { APPROVAL_MODES } from "#shared/desktop/files-layer/approvals.ts"
import { ApprovalReasons } from "#shared/desktop/files-layer/messages.ts"

/** What the person chose for this very prompt. */
const OwnAnswer = Schema.Struct({
  optionId: ApprovalOptionId,
  /** In milliseconds. */
  answeredAt: Schema.Number,
  words: Schema.optionalKey(Schema.String)
})
export type OwnAnswer = typeof OwnAnswer.Type

/** They opened folders for the chat with another prompt, and this one asks for nothing else. */
const CoveringAnswer = Schema.Struct({
  coveringPromptId: Schema.String,
  /** Real paths. */
  folders: Schema.Array(Schema.String),
  answeredAt: Schema.Number
})
type CoveringAnswer = typeof CoveringAnswer.Type

const { folderId: _, ...offeredFolder } = AuthorizedFolder.fields
const OfferedFolder = Schema.Struct(offeredFolder)

/** A question to the person, and all that its answer is about. */
export const ApprovalRecord = Schema.Struct({
  prompt: Schema.Union([ChangePrompt, ReadPrompt]),
  /** An answer is for this call alone, with these arguments. */
  call: Schema.Struct({
    toolCallId: Schema.String,
    toolName: Schema.String,
    argumentsHash: Schema.String
  }),
  owner: FolderAccessOwner,
  /** In milliseconds. */
  askedAt: Schema.Number,
  answer: Schema.NullOr(Schema.Union([OwnAnswer, CoveringAnswer])),
  /** It was asked before the app's last start. */
  isRestored: Schema.optionalKey(Schema.Literal(true)),
  /** What an approval for the chat or for the project opens. */
  offered: Schema.NullOr(Schema.Struct({ folders: Schema.Array(OfferedFolder) })),
  approval: Schema.Struct({
    approvalMode: Schema.Literals(Object.values(APPROVAL_MODES)),
    reasons: ApprovalReasons
  }),
  projectId: Schema.optionalKey(Schema.String),
  /** Of the changes that the person has seen: the answer is for no others. */
  shownChangesDigest: Schema.optionalKey(Schema.String),
  /** Of the disk. */
  askedProtectedFiles: Schema.optionalKey(Schema.Array(Schema.String))
})
export type ApprovalRecord = typeof ApprovalRecord.Type

export type AnsweredRecord<Answer = OwnAnswer | CoveringAnswer> = ApprovalRecord & {
  readonly answer: Answer
}

export const isCovering = (answer: OwnAnswer | CoveringAnswer): answer is CoveringAnswer =>
  "coveringPromptId" in answer

/** What pages learn of it. */
export const toHeldPrompt = ({ prompt, call, answer }: ApprovalRecord): HeldApprovalPrompt => ({
  ...prompt,
  toolCallId: call.toolCallId,
  answeredAt: answer?.answeredAt ?? null
})
