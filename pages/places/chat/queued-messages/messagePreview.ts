import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import type { TranslateChat } from "../../../talk/attachments/index.ts"

/** What goes with a message that waits. */
export type QueuedMessageDetail =
  | {
      readonly type: "files" | "libraries" | "connectors" | "review_comments"
      readonly count: number
    }
  | { readonly type: "project" | "agent"; readonly name: string }
  | { readonly type: "workflow"; readonly label: string }

/** A text on one line. Three dots stand for the lines after the first. */
export function createPreviewText(rawText: string): string {
  const lines = rawText.replace(/\r\n?/g, "\n").split("\n")
  const hasMore = lines.slice(1).some((line) => line.trim())
  return hasMore ? `${toOneLine(lines[0] ?? "")}...` : toOneLine(rawText)
}

export function formatPreviewDetail(detail: QueuedMessageDetail, t: TranslateChat): string {
  switch (detail.type) {
    case "project":
    case "agent":
      return detail.name
    case "workflow":
      return detail.label
    case "review_comments":
      return t("review_comments.count", { count: detail.count })
    default:
      return t(`message_input.queued_messages.details.${detail.type}`, { count: detail.count })
  }
}
