/*
 * Puts a second chat input in the place of a message that was already sent, filled with that
 * message's text and files. Submitting turns the input's record into a payload and hands it to the
 * conversation's edit, and a sent edit closes the editor. Cancel and Escape close it without
 * sending. Closing clears the edited message's id in the chat context and moves the focus to the
 * input that the provider holds.
 */
import { useRef } from "react"
import type { ChatMessage } from "#shared/chat/index.ts"
import { useSession } from "../../../account/index.ts"
import { SivoButton } from "../../../design-system/index.ts"
import { useTranslations } from "../../../i18n/index.ts"
import { ChatInput } from "../../composer/form/ChatInput.tsx"
import type { ChatInputHandle } from "../../composer/form/ChatInputHandle.ts"
import { useChatInput } from "../../composer/form/ChatInputProvider.tsx"
import type { ChatInputRecord } from "../../composer/input-data/ChatInputRecord.ts"
import { useComposerFiles } from "../../files/intake/useComposerFiles.ts"
import { useChat } from "../container/ChatContext.ts"
import { getAnswerSettings } from "../container/getAnswerSettings.ts"
import { convertChatInputToSubmitPayload } from "../sending/convertChatInputToSubmitPayload.ts"
import { getDefaultRichEditorContent, toDefaultEditorFile } from "./sentMessageDefaults.ts"

/** Takes the place of a sent message while the user writes it anew. */
export function SentMessageEditor({ message }: { readonly message: ChatMessage }) {
  const { chat, conversation, productType, setEditMessageId } = useChat()
  const session = useSession()?.session ?? null
  const t = useTranslations("Chat.conversation")
  const chatInput = useChatInput()
  // The handle of the editor's own input. It is apart from chatInput, which comes from the
  // provider and gets the focus on close.
  const editor = useRef<ChatInputHandle>(null)
  const files = useComposerFiles(editor, { productType })
  const close = (): void => {
    setEditMessageId(null)
    chatInput.current?.focus()
  }
  const send = async (record: ChatInputRecord): Promise<boolean> => {
    // The answer settings are spread last, so they win over a key of the same name from the input.
    const payload = {
      ...convertChatInputToSubmitPayload(record, { productType }),
      ...getAnswerSettings(chat, message)
    }
    const isSent = await conversation.edit(message, payload)
    // An edit that was not sent leaves the editor open for another try, and the input is told so
    // by the false returned below.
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
