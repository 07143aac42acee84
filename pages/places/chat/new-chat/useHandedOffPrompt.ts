import { useEffect, useState } from "react"
import type { ProductType } from "#shared/records/chat/index.ts"
import type { UserSession } from "#shared/service/session.ts"
import { useSession } from "../../../service/account/index.ts"
import {
  addToDraft,
  composerDrafts,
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

interface Origin {
  readonly serializedPrompt: string
  /** Takes the prompt away from the new chat in which it was written. */
  readonly forget: () => void
}

/** By temporary chat: where its prompt comes from. */
const origins = new WeakMap<ChatConversation, Origin>()

/** What a temporary chat's composer begins with. */
export function useHandedOffPrompt(isTemporary: boolean): EditorContent | null {
  const { conversation } = useChat()
  const session = useSession()?.session
  const [prompt] = useState(() => {
    const handedOff = isTemporary ? getTemporaryChatPromptHandoff() : null
    // It was sent here before, and stands there as a question that did not get through.
    const isAsked =
      conversation.getState().unsent !== null &&
      origins.get(conversation)?.serializedPrompt === JSON.stringify(handedOff)
    return isAsked ? null : handedOff
  })
  useEffect(() => {
    if (!prompt || !session) return
    setTemporaryChatPromptHandoff(null)
    const { chatId, unsent } = conversation.getState()
    // Each look may bring other words, until some are sent.
    if (chatId === null && unsent === null) rememberOrigin(conversation, session, prompt)
  }, [conversation, prompt, session])
  return prompt
}

/** Nothing of a temporary chat is kept. So the new chat keeps its prompt until the service has that. */
function rememberOrigin(
  conversation: ChatConversation,
  session: UserSession,
  prompt: EditorContent
): void {
  const store = composerDrafts(session)
  const name = conversation.draftName
  const serializedPrompt = JSON.stringify(prompt)
  const forget = (): void => {
    const draft = store.read(name)
    // Something else may have been written there since.
    if (draft?.serializedMessage !== serializedPrompt) return
    const hasFiles = draft.serializedFiles !== "[]"
    if (hasFiles) store.write(name, { ...draft, serializedMessage: "[]" })
    else store.forget(name)
  }
  origins.set(conversation, { serializedPrompt, forget })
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
    origins.get(conversation)?.forget()
    void addToDraft(composerDrafts(session), getNewChatDraftName({ productType }), {
      message,
      files
    })
  }
}
