import { useRef } from "react"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { useComposerFiles } from "../../attachments/index.ts"
import {
  ChatInput,
  useChatInput,
  type ChatInputHandle,
  type ChatInputRecord
} from "../../composer/index.ts"
import {
  useChat,
  getAnswerSettings,
  convertChatInputToSubmitPayload
} from "../../conversation/index.ts"
import { getDefaultRichEditorContent, toDefaultEditorFile } from "./sentMessageDefaults.ts"

/** Takes the place of a sent message while the user writes it anew. */
export function SentMessageEditor({ message }: { readonly message: ChatMessage }) {
  const { chat, conversation, productType, setEditMessageId } = useChat()
  const session = useSession()?.session ?? null
  const t = useTranslations("Chat.conversation")
  const chatInput = useChatInput()
  const editor = useRef<ChatInputHandle>(null)
  const files = useComposerFiles(editor, { productType })
  const close = (): void => {
    setEditMessageId(null)
    chatInput.current?.focus()
  }
  const send = async (record: ChatInputRecord): Promise<boolean> => {
    const payload = {
      ...convertChatInputToSubmitPayload(record, { productType }),
      ...getAnswerSettings(chat, message)
    }
    const isSent = await conversation.edit(message, payload)
    if (isSent) close()
    return isSent
  }
  return (
    <div className="mx-auto w-[min(var(--measure)+2*var(--hang),100%-32px)] pt-3 pb-8">
      <ChatInput
        {...files}
        ref={editor}
        hasAutoFocus
        defaultValues={{
          message: getDefaultRichEditorContent(message, session),
          files: message.files.map(toDefaultEditorFile)
        }}
        onSubmit={send}
        onEscape={() => {
          close()
          return true
        }}
        controls={
          <SivoButton variant="ghost" onClick={close}>
            {t("cancel_edit")}
          </SivoButton>
        }
      />
    </div>
  )
}
