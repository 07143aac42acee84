/*
 * Defines what an unsent message consists of, with an empty value, a test for emptiness and a join
 * that each have to cover all four fields.
 */
import type { EditorContent } from "../content/EditorContent.ts"
import { isBlank, joinMessages } from "../content/joinMessages.ts"
import type { Annotation } from "../input-data/Annotation.ts"
import type { ChatInputFile } from "../input-data/ChatInputFile.ts"
import type { ReviewComment } from "../input-data/ReviewComment.ts"

export interface DraftContent {
  readonly message: EditorContent
  readonly files: readonly ChatInputFile[]
  readonly annotations: readonly Annotation[]
  readonly reviewComments: readonly ReviewComment[]
}

/**
 * One shared object, readonly only to the compiler, so it must not be changed in place.
 */
export const emptyDraft: DraftContent = {
  message: [],
  files: [],
  annotations: [],
  reviewComments: []
}

/**
 * A single file or comment is enough to keep a draft whose message is blank.
 */
export const isEmptyDraft = ({ message, ...others }: DraftContent): boolean =>
  isBlank(message) &&
  others.files.length + others.annotations.length + others.reviewComments.length === 0

/**
 * Order matters, and an item in both drafts appears twice.
 */
export const joinDrafts = (first: DraftContent, second: DraftContent): DraftContent => ({
  message: joinMessages(first.message, second.message),
  files: [...first.files, ...second.files],
  annotations: [...first.annotations, ...second.annotations],
  reviewComments: [...first.reviewComments, ...second.reviewComments]
})
