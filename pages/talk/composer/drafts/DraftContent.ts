import type { EditorContent } from "../content/EditorContent.ts"
import { isBlank, joinMessages } from "../form/joinMessages.ts"
import type { Annotation } from "../input-data/Annotation.ts"
import type { ChatInputFile } from "../input-data/ChatInputFile.ts"

export interface DraftContent {
  readonly message: EditorContent
  readonly files: readonly ChatInputFile[]
  readonly annotations: readonly Annotation[]
}

export const emptyDraft: DraftContent = { message: [], files: [], annotations: [] }

export const isEmptyDraft = ({ message, files, annotations }: DraftContent): boolean =>
  isBlank(message) && files.length === 0 && annotations.length === 0

export const joinDrafts = (first: DraftContent, second: DraftContent): DraftContent => ({
  message: joinMessages(first.message, second.message),
  files: [...first.files, ...second.files],
  annotations: [...first.annotations, ...second.annotations]
})
