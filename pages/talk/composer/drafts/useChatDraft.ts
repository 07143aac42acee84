import { useLayoutEffect } from "react"
import type { UserSession } from "#shared/service/session.ts"
import { useSession } from "../../../service/account/index.ts"
import { ChatDraft } from "./ChatDraft.ts"
import { composerDrafts } from "./composerDrafts.ts"

const drafts = new WeakMap<object, ChatDraft>()

export interface ChatDraftOptions {
  /** Or a name for the new chat of its place. Null: nothing of this chat is kept. */
  readonly chatId: string | null
  /** The draft lasts as long as this does, also while no composer shows it. */
  readonly owner: object
}

/** For a `ChatInput`: finds again what was typed in the chat and not sent. */
export function useChatDraft({ chatId, owner }: ChatDraftOptions): ChatDraft | undefined {
  const session = useSession()?.session
  const draft = session && chatId !== null ? draftOf(owner, chatId, session) : undefined
  useLayoutEffect(() => {
    if (chatId !== null) draft?.moveTo(chatId)
  }, [draft, chatId])
  return draft
}

function draftOf(owner: object, chatId: string, session: UserSession): ChatDraft {
  const draft = drafts.get(owner) ?? new ChatDraft(chatId, composerDrafts(session))
  drafts.set(owner, draft)
  return draft
}

/** Of a draft that maybe no composer shows. */
export const moveChatDraft = (owner: object, chatId: string): void =>
  drafts.get(owner)?.moveTo(chatId)
