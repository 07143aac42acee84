/*
 * Holds the text of a message and sends it to the conversation from the context. Enter and the
 * submit button both end in one send function, which checks the text, clears the field and gives
 * the text back if the conversation does not take it. While an answer is being written, a stop
 * button takes the place of the send button.
 */
import { useState, type FormEvent, type KeyboardEvent } from "react"
import { IconArrowUp, IconMediaStop, SivoButton, SivoFlex } from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { useChat } from "./container/ChatContext.ts"

/** Where a message is written. */
export function ChatField() {
  const { chat, conversation, isGenerating, isStopping } = useChat()
  const t = useTranslations("Chat.conversation")
  const [text, setText] = useState("")
  const send = async (): Promise<void> => {
    const written = text.trim()
    // Enter gets here without the button, so the button's disabled state is not enough to hold
    // back blank text or a second question during an answer.
    if (!written || isGenerating) return
    const payload = {
      agentId: null,
      agentsApiAgentId: null,
      features: chat?.features ?? [],
      integrations: chat?.integrations ?? [],
      libraries: chat?.libraries ?? [],
      value: { inputValue: [{ type: "text" as const, text: written }], files: [] }
    }
    // Cleared before the wait, so the user can write on at once and another Enter does not send
    // the same text twice.
    setText("")
    // A falsy result brings the text back, but only into a field that is still empty: what was
    // typed in the meantime stays.
    if (!(await conversation.append(payload))) setText((newer) => newer || written)
  }
  // Without preventDefault the browser would submit the form itself and load the page anew.
  const handleSubmit = (event: FormEvent): void => {
    event.preventDefault()
    void send()
  }
  const handleKey = (event: KeyboardEvent): void => {
    // Shift and Enter make a new line. During composition, as in Japanese input, Enter confirms
    // the characters and must not send.
    if (event.key !== "Enter" || event.shiftKey || event.nativeEvent.isComposing) return
    event.preventDefault()
    void send()
  }
  return (
    <form
      onSubmit={handleSubmit}
      className="rounded-dialog bg-card p-2 shadow-card ring-1 ring-control focus-within:ring-focus"
    >
      <textarea
        autoFocus
        rows={1}
        aria-label={t("message")}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={handleKey}
        className="block field-sizing-content max-h-[40vh] w-full resize-none bg-transparent px-4 pt-1.5 pb-2.5 text-read-sm outline-none"
      />
      <SivoFlex justifyContent="end">
        {isGenerating ? (
          <SivoButton
            mode="icon-only"
            variant="secondary"
            icon={IconMediaStop}
            aria-label={t("stop")}
            isLoading={isStopping}
            onClick={() => void conversation.stop()}
          />
        ) : (
          <SivoButton
            mode="icon-only"
            type="submit"
            icon={IconArrowUp}
            aria-label={t("send")}
            isDisabled={!text.trim()}
          />
        )}
      </SivoFlex>
    </form>
  )
}
