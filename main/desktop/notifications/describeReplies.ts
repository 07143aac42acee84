import { buildResponsePreview } from "#shared/desktop/notifications/buildResponsePreview.ts"
import type { UnreadChat } from "#shared/desktop/notifications/rpc.ts"
import type { NotificationMode } from "#shared/desktop/notifications/settings.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { messageHasPendingTaskCallbacks } from "#shared/records/task-callbacks/index.ts"
import { translate } from "../../base/texts/index.ts"
import type { ShowRequest } from "./Notifier.ts"

/** A chat with something new. */
export interface ChatNews {
  readonly chat: UnreadChat
  /** Undefined where it could not be read: the chat is there all the same. */
  readonly answer: ChatMessage | undefined
}

export interface RepliesNotice extends Pick<ShowRequest, "title" | "body" | "kind" | "count"> {
  /** Where a click leads; null for several chats. */
  readonly route: string | null
}

/** What the user reads of new answers, or null where they want to hear of none of them. */
export function describeReplies(
  news: readonly ChatNews[],
  mode: NotificationMode
): RepliesNotice | null {
  const waiting = news.filter(({ answer }) => messageHasPendingTaskCallbacks(answer))
  const told = { all: news, blocking: waiting, none: [] }[mode]
  const [first, second] = told
  if (!first) return null
  const count = told.length
  const kind = waiting.length > 0 ? "chatBlocking" : "chatResponse"
  if (second) {
    const title = translate("notifications.newAnswers", { count })
    const body = told.flatMap(({ chat }) => chat.title || []).join("\n")
    return { title, body, kind, count, route: null }
  }
  const { chat, answer } = first
  const preview = answer ? buildResponsePreview(answer) : null
  const fallback = waiting.length > 0 ? translate("notifications.waitingForYourResponse") : ""
  return {
    title: chat.title || translate("notifications.newAnswer"),
    body: preview ?? fallback,
    kind,
    count,
    route: chat.route
  }
}
