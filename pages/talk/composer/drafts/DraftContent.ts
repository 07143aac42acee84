import type { EditorContent } from "../content/EditorContent.ts"
import { isBlank, joinMessages } from "../form/joinMessages.ts"
import type { ChatInputFile } from "../input-data/ChatInputFile.ts"

export interface DraftContent {
  readonly message: EditorContent
  readonly files: readonly ChatInputFile[]
}

export const emptyDraft: DraftContent = { message: [], files: [] }

export const isEmptyDraft = ({ message, files }: DraftContent): boolean =>
  isBlank(message) && files.length === 0

export const joinDrafts = (first: DraftContent, second: DraftContent): DraftContent => ({
  message: joinMessages(first.message, second.message),
  files: [...first.files, ...second.files]
})
