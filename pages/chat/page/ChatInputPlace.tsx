import { useEffect, useMemo, useState } from "react"
import { useChatDraft } from "../composer/drafts/useChatDraft.ts"
import { ChatInput } from "../composer/form/ChatInput.tsx"
import { useChatInput } from "../composer/form/ChatInputProvider.tsx"
import type { ChatInputRecord } from "../composer/input-data/ChatInputRecord.ts"
import { useChat } from "../conversation/container/ChatContext.ts"
import { convertChatInputToSubmitPayload } from "../conversation/sending/convertChatInputToSubmitPayload.ts"
import {
  getTemporaryChatPromptHandoff,
  setTemporaryChatPromptHandoff
} from "../new-chat/temporaryChatPromptHandoff.ts"

/** The chat's composer. */
export function ChatInputPlace({ isTemporary }: { readonly isTemporary: boolean }) {
  const { chatId, conversation, productType, isGenerating, isStopping } = useChat()
  // Nothing of a temporary chat may stay on the disk.
  const draftId = isTemporary ? null : (chatId ?? `new ${productType}`)
  const draft = useChatDraft({ chatId: draftId, outbox: conversation })
  const defaultValues = usePromptHandoff(isTemporary)
  const input = useChatInput()
  // Whoever opens a chat can write at once.
  useEffect(() => input.current?.focus(), [input])
  // It is not drawn again with each piece of an answer.
  return useMemo(
    () => (
      <ChatInput
        ref={input}
        draft={draft}
        defaultValues={defaultValues}
        isGenerating={isGenerating}
        isStopping={isStopping}
        onStopGenerating={() => void conversation.stop()}
        onSubmit={(record) =>
          !isGenerating &&
          conversation.append(
            convertChatInputToSubmitPayload(record, { productType }),
            record.recordedEvents.pastedTextLengths.length > 0
          )
        }
      />
    ),
    [conversation, draft, input, isGenerating, isStopping, productType, defaultValues]
  )
}

/** What was written before the user asked for a temporary chat. */
function usePromptHandoff(isTemporary: boolean): Partial<ChatInputRecord> {
  const [message] = useState(() => (isTemporary ? getTemporaryChatPromptHandoff() : null))
  useEffect(() => {
    if (message) setTemporaryChatPromptHandoff(null)
  }, [message])
  return useMemo(() => (message ? { message } : {}), [message])
}
