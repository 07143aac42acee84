import { useEffect, useState } from "react"
import type { ProductType } from "#shared/records/chat/index.ts"
import type { UserSession } from "#shared/service/session.ts"
import { useSession } from "../../../service/account/index.ts"
import {
  addToDraft,
  getDraftStore,
  useChatInput,
  type EditorContent
} from "../../../talk/composer/index.ts"
import {
  getNewChatDraftName,
  useChat,
  type ChatConversation
} from "../../../talk/conversation/index.ts"
import {
  extractTemporaryChatPromptHandoff,
  getTemporaryChatPromptHandoff,
  setTemporaryChatPromptHandoff
} from "./temporaryChatPromptHandoff.ts"

/** By temporary chat: takes its prompt away from the new chat in which that was written. */
const origins = new WeakMap<ChatConversation, () => void>()

/** What a temporary chat's composer begins with. */
export function useHandedOffPrompt(isTemporary: boolean): EditorContent | null {
  const { conversation } = useChat()
  const session = useSession()?.session
  const [prompt] = useState(() => (isTemporary ? getTemporaryChatPromptHandoff() : null))
  useEffect(() => {
    if (!prompt || !session || origins.has(conversation)) return
    setTemporaryChatPromptHandoff(null)
    rememberOrigin(conversation, session, prompt)
  }, [conversation, prompt, session])
  return prompt
}

/** Nothing of a temporary chat is kept. So the new chat keeps its prompt until the service has that. */
function rememberOrigin(
  conversation: ChatConversation,
  session: UserSession,
  prompt: EditorContent
): void {
  const store = getDraftStore(session)
  const name = conversation.draftName
  const serializedPrompt = JSON.stringify(prompt)
  const forget = (): void => {
    const draft = store.get(name)
    // Something else may have been written there since.
    if (draft?.serializedMessage !== serializedPrompt) return
    const hasFiles = draft.serializedFiles !== "[]"
    void store.set(name, hasFiles ? { ...draft, serializedMessage: "[]" } : null)
  }
  origins.set(conversation, forget)
  const stop = conversation.subscribe(() => {
    if (conversation.getState().chatId === null) return
    stop()
    forget()
  })
}

/** Gives a function for whoever leaves a temporary chat: the next new chat begins with what stands here. */
export function useTakeWordsBack(productType: ProductType): () => void {
  const { conversation } = useChat()
  const session = useSession()?.session
  const input = useChatInput()
  return () => {
    const { message = [], files = [] } = input.current?.getValues() ?? {}
    if (!session || (!extractTemporaryChatPromptHandoff(message) && files.length === 0)) return
    origins.get(conversation)?.()
    void addToDraft(getDraftStore(session), getNewChatDraftName({ productType }), {
      message,
      files
    })
  }
}
