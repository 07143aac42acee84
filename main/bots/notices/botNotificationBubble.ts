import { buildTextPreview } from "#shared/desktop/notifications/buildResponsePreview.ts"
import type { NotificationMode } from "#shared/desktop/notifications/settings.ts"
import type { BotNote } from "#shared/records/bots/BotNote.ts"
import { translate } from "../../base/texts/index.ts"
import type { ShowRequest } from "../../desktop/notifications/index.ts"

export interface BotBubble extends Pick<ShowRequest, "title" | "body"> {
  readonly kind: "botBlocking" | "botResponse"
}

/** What the user reads of a note, or null where they don't want to hear of it. */
export function botNotificationBubble(
  botName: string,
  note: Pick<BotNote, "kind" | "text">,
  mode: NotificationMode
): BotBubble | null {
  const isAsk = note.kind === "question" || note.kind === "approval"
  if (mode === "none" || !(isAsk || (note.kind === "notice" && mode === "all"))) return null
  const title = botName.trim() || translate("notifications.fallbackTitle")
  const text = buildTextPreview(note.text ?? "")
  switch (note.kind) {
    case "approval": {
      const body = text
        ? translate("notifications.waitingForAction", { action: text })
        : translate("notifications.waitingForYourApproval")
      return { title, body, kind: "botBlocking" }
    }
    case "question":
      return {
        title,
        body: text ?? translate("notifications.waitingForYourResponse"),
        kind: "botBlocking"
      }
    default:
      return {
        title,
        body: text ?? translate("notifications.newResponseReady"),
        kind: "botResponse"
      }
  }
}
