import { z } from "zod"
import { hasContentSlashNode } from "../content/chipKinds.ts"
import type { EditorContent } from "../content/EditorContent.ts"
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import { chatInputFilesSchema, editorContentSchema } from "../input-data/schemas.ts"
import { getContentLength, getPlainText } from "./contentLength.ts"

/** In characters. More than a long book chapter, and what the service takes in one request. */
export const MAX_CONTENT_LENGTH = 1_000_000

export const emptyMessageIssue = {
  code: "custom",
  message: "empty_message"
} as const

export const contentLimitExceededIssue = {
  code: "custom",
  message: "content_limit_exceeded"
} as const

/** The user sees by the send button that nothing is there to be sent: no words are needed for it. */
export const displayedValidationIssues = [contentLimitExceededIssue.message] as const
export type DisplayedIssue = (typeof displayedValidationIssues)[number]

/** Whether a text alone makes a message. */
export const isWorthSending = (message: EditorContent): boolean =>
  getPlainText(message).trim() !== "" || hasContentSlashNode(message)

export function ensureContentIsAvailable(
  record: ChatInputRecord,
  { addIssue }: Pick<z.RefinementCtx, "addIssue">
): void {
  if (!hasContent(record)) addIssue({ ...emptyMessageIssue, path: ["message"] })
}

export const hasContent = ({
  message,
  files,
  workflow,
  reviewComments,
  annotations
}: Pick<
  ChatInputRecord,
  "message" | "files" | "workflow" | "reviewComments" | "annotations"
>): boolean =>
  isWorthSending(message) ||
  files.length > 0 ||
  workflow !== null ||
  reviewComments.length > 0 ||
  annotations.length > 0

export function ensureContentIsBelowLimit(
  record: ChatInputRecord,
  { addIssue }: Pick<z.RefinementCtx, "addIssue">
): void {
  if (getContentLength(record) > MAX_CONTENT_LENGTH)
    addIssue({ ...contentLimitExceededIssue, path: ["message"] })
}

/** The message and its files also come from drafts and links; the rest only from the controls. */
const fieldsSchema = z.looseObject({
  message: editorContentSchema,
  files: chatInputFilesSchema
}) as unknown as z.ZodType<ChatInputRecord, ChatInputRecord>

export const chatInputSchema = fieldsSchema
  .superRefine(ensureContentIsAvailable)
  .superRefine(ensureContentIsBelowLimit)
