/*
 * Builds example prompts of both kinds from plain defaults that a caller overrides field by field.
 * A change holds one line unless told otherwise, and that line sits in one folder. Both kinds
 * start out unanswered, with the same promptId and toolCallId, so a list of several needs its own
 * ids.
 */
import type { HeldApprovalPrompt } from "#shared/desktop/computer-access/ApprovalPrompt.ts"
import type { ChangePlaces, TitleLine } from "#shared/desktop/computer-access/ChangeTitle.ts"

export type ExampleChange = Extract<HeldApprovalPrompt, { kind: "change" }>
export type ExampleRead = Extract<HeldApprovalPrompt, { kind: "read" }>

export const inFolder = (displayPath: string, folderCount = 1): ChangePlaces => ({
  displayPath,
  kind: "folder",
  folderCount
})

/** One file goes from the downloads, unless the fields say otherwise. */
export const aLine = (fields: Partial<TitleLine> = {}): TitleLine => ({
  action: "delete",
  noun: "file",
  count: 1,
  name: "offer.pdf",
  newName: null,
  place: inFolder("~/Downloads"),
  from: null,
  innerFileCount: 0,
  ...fields
})

/**
 * The summary is merged on its own, after fields: aChange({ otherFolderCount: 2 }) still has its
 * default line, and a summary inside fields is replaced.
 */
export const aChange = (
  summary: Partial<ExampleChange["summary"]> = {},
  fields: Partial<ExampleChange> = {}
): ExampleChange => ({
  promptId: "prompt",
  toolCallId: "call",
  chat: { chatId: "chat" },
  answeredAt: null,
  kind: "change",
  optionIds: ["allow_once", "reject"],
  chatFolders: [],
  ...fields,
  summary: {
    changes: [aLine()],
    otherChanges: null,
    outsideFolderCount: 0,
    folders: [],
    otherFolderCount: 0,
    ...summary
  }
})

export const aRead = (fields: Partial<ExampleRead> = {}): ExampleRead => ({
  promptId: "prompt",
  toolCallId: "call",
  chat: { chatId: "chat" },
  answeredAt: null,
  kind: "read",
  optionIds: ["allow_once", "reject"],
  path: "~/Projects/shop/.env",
  otherPaths: [],
  ...fields
})
