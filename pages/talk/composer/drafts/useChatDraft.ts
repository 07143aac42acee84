import { useLayoutEffect } from "react"
import type { UserSession } from "#shared/service/session.ts"
import { useSession } from "../../../service/account/index.ts"
import { ChatDraft, type Outbox } from "./ChatDraft.ts"
import { getDraftStore } from "./DraftStore.ts"

/** A draft lasts as long as its chat's conversation: it may know of something that is on its way. */
const drafts = new WeakMap<Outbox, ChatDraft>()

export interface ChatDraftOptions {
  /** Or a name for the new chat of its place. Null: nothing of this chat is kept. */
  readonly chatId: string | null
  readonly outbox: Outbox
}

/** For a `ChatInput`: finds again what was typed in the chat and has not reached the service. */
export function useChatDraft({ chatId, outbox }: ChatDraftOptions): ChatDraft | undefined {
  const session = useSession()?.session
  const draft = session && chatId !== null ? draftOf(outbox, chatId, session) : undefined
  useLayoutEffect(() => {
    if (chatId !== null) draft?.moveTo(chatId)
  }, [draft, chatId])
  return draft
}

function draftOf(outbox: Outbox, chatId: string, session: UserSession): ChatDraft {
  const draft = drafts.get(outbox) ?? new ChatDraft(chatId, getDraftStore(session), outbox)
  drafts.set(outbox, draft)
  return draft
}
