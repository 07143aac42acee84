import { Schema } from "effect"
import { ChangeNoun, ChangePlace, ChangeTitle } from "./ChangeTitle.ts"
import { ChatReference } from "./ChatReference.ts"

export const ApprovalOptionId = Schema.Literals([
  "allow_once",
  "allow_for_chat",
  "allow_for_project",
  "reject"
])
export type ApprovalOptionId = typeof ApprovalOptionId.Type

/** The labels of an approval for more than once name so many folders, and count the others. */
export const MAX_ALLOW_FOR_CHAT_LABEL_FOLDERS = 2

/** Names that change in one folder. */
export const FolderLine = Schema.Struct({
  ...ChangePlace.fields,
  names: Schema.Array(Schema.String),
  /** Further names in the same folder. */
  otherCount: Schema.Number,
  noun: ChangeNoun
})
export type FolderLine = typeof FolderLine.Type

export const ProtectedFiles = Schema.Struct({
  displayPaths: Schema.Array(Schema.String),
  otherCount: Schema.Number
})
export type ProtectedFiles = typeof ProtectedFiles.Type

/** What a person reads before they allow a change. */
export const ApprovalSummary = Schema.Struct({
  ...ChangeTitle.fields,
  /** Folders that the person has not opened, when the lines don't name them all; else 0. */
  outsideFolderCount: Schema.Number,
  /** Empty when the lines say it all. */
  folders: Schema.Array(FolderLine),
  otherFolderCount: Schema.Number,
  protectedFiles: Schema.optionalKey(ProtectedFiles),
  /** What is deleted and stays on the disk for its undo, when that is much. */
  keptBytes: Schema.optionalKey(Schema.Number)
})
export type ApprovalSummary = typeof ApprovalSummary.Type

const prompt = {
  promptId: Schema.String,
  optionIds: Schema.Array(ApprovalOptionId),
  chat: ChatReference
}

export const ChangePrompt = Schema.Struct({
  ...prompt,
  kind: Schema.Literal("change"),
  summary: ApprovalSummary,
  /** What an approval for the chat or for the project opens, as people write folders. */
  chatFolders: Schema.Array(Schema.String)
})
export type ChangePrompt = typeof ChangePrompt.Type

export const ReadPrompt = Schema.Struct({
  ...prompt,
  kind: Schema.Literal("read"),
  /** Of the protected file that would be read, as people write it. */
  path: Schema.String,
  /** All others that the same answer is about. */
  otherPaths: Schema.Array(Schema.String)
})
export type ReadPrompt = typeof ReadPrompt.Type

const held = {
  /** The call that waits for the answer. */
  toolCallId: Schema.String,
  /** In milliseconds; null while nobody has answered. */
  answeredAt: Schema.NullOr(Schema.Number)
}

/** A question about the files of this machine, as pages are shown it. */
export const HeldApprovalPrompt = Schema.Union([
  Schema.Struct({ ...ChangePrompt.fields, ...held }),
  Schema.Struct({ ...ReadPrompt.fields, ...held })
])
export type HeldApprovalPrompt = typeof HeldApprovalPrompt.Type

export const ApprovalPromptAnswer = Schema.Struct({
  promptId: Schema.String,
  optionId: ApprovalOptionId,
  /** What the person wrote to the assistant with a no. */
  words: Schema.optionalKey(Schema.String)
})
export type ApprovalPromptAnswer = typeof ApprovalPromptAnswer.Type

/** Names one answer: the next one to the same prompt has another time. */
export const AnsweredPrompt = Schema.Struct({
  promptId: Schema.String,
  answeredAt: Schema.Number
})
export type AnsweredPrompt = typeof AnsweredPrompt.Type

/** Something that a page tried with the folders or prompts of a chat, in vain. */
export const PageFailure = Schema.Struct({
  action: Schema.String,
  /** The name or code of the error. */
  code: Schema.String,
  chatId: Schema.optionalKey(Schema.String)
})
export type PageFailure = typeof PageFailure.Type
