import type { ChangeTitle } from "#shared/desktop/computer-access/ChangeTitle.ts"
import type { AppliedChangeSet } from "#shared/desktop/files-layer/ApplyRecords.ts"

/** A filed change set without its entries, of which there may be thousands. */
export interface FiledUndo extends Pick<
  AppliedChangeSet,
  "chatId" | "toolCallId" | "appliedAt" | "undoing" | "end"
> {
  readonly title: ChangeTitle | null
}
