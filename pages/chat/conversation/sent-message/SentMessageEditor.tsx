import { useState, type KeyboardEvent } from "react"
import { getTextContent, type ChatMessage } from "#shared/chat/index.ts"
import { SivoButton, SivoFlex, SivoTextarea } from "../../../design-system/index.ts"
import { useTranslations } from "../../../i18n/index.ts"
import { useChat } from "../container/ChatContext.ts"
import { getAnswerSettings } from "../container/getAnswerSettings.ts"
import { toDefaultEditorFile } from "./sentMessageDefaults.ts"

/** Takes the place of a sent message while the user writes it anew. */
export function SentMessageEditor({ message }: { readonly message: ChatMessage }) {
  const { chat, conversation, setEditMessageId } = useChat()
  const t = useTranslations("Chat.conversation")
  const [text, setText] = useState(
    () => getTextContent({ contentChunks: message.contentChunks ?? [] }) || (message.content ?? "")
  )
  const close = (): void => setEditMessageId(null)
  const send = (): void => {
    const inputValue = [{ type: "text" as const, text: text.trim() }]
    const files = message.files.map(toDefaultEditorFile)
    const payload = { ...getAnswerSettings(chat, message), value: { inputValue, files } }
    if (text.trim() && conversation.edit(message, payload)) close()
  }
  const handleKey = (event: KeyboardEvent): void => {
    if (event.key === "Escape") close()
    if (event.key === "Enter" && !event.shiftKey && !event.nativeEvent.isComposing) {
      event.preventDefault()
      send()
    }
  }
  return (
    <div className="mx-auto w-[min(var(--measure)+2*var(--hang),100%-32px)] py-3">
      <SivoTextarea
        autoFocus
        aria-label={t("edited_message")}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={handleKey}
        className="field-sizing-content max-h-[50vh] w-full text-read-sm"
      />
      <SivoFlex gap={1.5} justifyContent="end" className="pt-2">
        <SivoButton variant="ghost" onClick={close}>
          {t("cancel_edit")}
        </SivoButton>
        <SivoButton isDisabled={!text.trim()} onClick={send}>
          {t("send_edited")}
        </SivoButton>
      </SivoFlex>
    </div>
  )
}
