/*
 * Puts a composer field, filled with the text and files of a sent message, in the place of that
 * message. Submitting goes through a question about rewinding, then the canvas save, then the edit
 * of the conversation. Escape and the cancel button go through cancel instead. Cancelling, and an
 * edit that was sent, end in close, which ends the editing and gives the focus to another input.
 */
import { useRef } from "react"
import { VISIBILITIES, type ChatMessage } from "#shared/records/chat/index.ts"
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { useComposerFiles } from "../../attachments/index.ts"
import {
  ChatInput,
  useChatDraft,
  useChatInput,
  type ChatInputHandle,
  type ChatInputRecord
} from "../../composer/index.ts"
import {
  useCanvasSaveBeforeSend,
  useChat,
  getAnswerSettings,
  getEditDraftName,
  convertChatInputToSubmitPayload
} from "../../conversation/index.ts"
import { useFlushCanvaBeforeChat } from "../../open-canvas/index.ts"
import { useAskBeforeRewind } from "../../undo/index.ts"
import { getDefaultRichEditorContent, toDefaultEditorFile } from "./sentMessageDefaults.ts"

/** Takes the place of a sent message while the user writes it anew. */
export function SentMessageEditor({ message }: { readonly message: ChatMessage }) {
  const { chat, conversation, error, productType, setEditMessageId } = useChat()
  const session = useSession()?.session ?? null
  const t = useTranslations("Chat.conversation")
  const chatInput = useChatInput()
  // The handle of this field, apart from chatInput, which only gets the focus on closing. Draft,
  // files and cancel all work through this one.
  const editor = useRef<ChatInputHandle>(null)
  const askBeforeRewind = useAskBeforeRewind()
  const files = useComposerFiles(editor, { productType })
  // An incognito message gives null as the draft's chatId, so no draft name is made from its id.
  const isTemporary = message.visibility === VISIBILITIES.INCOGNITO
  const draft = useChatDraft({
    chatId: isTemporary ? null : getEditDraftName(conversation.draftName, message.id),
    owner: editor
  })
  const { sendAfterCanvasSave } = useCanvasSaveBeforeSend(useFlushCanvaBeforeChat())
  const close = (): void => {
    setEditMessageId(null)
    chatInput.current?.focus()
  }
  // A message that is still unsent is tried again as it was, unless the chat has an error. One
  // that was sent before needs nothing more than closing.
  const cancel = (): void => {
    // Whatever stands there would be found again.
    editor.current?.setValues({ message: [], files: [] })
    close()
    // Only that has kept it from going as it was.
    if (conversation.isUnsent(message) && !error) void conversation.tryAgain()
  }
  // Gives false when the question is answered with no or the edit was not sent. The editor is then
  // not closed.
  const send = async (record: ChatInputRecord): Promise<boolean> => {
    if (!(await askBeforeRewind(message.id))) return false
    // The answer settings are spread last, so they win where both objects have the same key.
    const payload = {
      ...convertChatInputToSubmitPayload(record, { productType }),
      ...getAnswerSettings(chat, message)
    }
    // Asks for the state at the moment of the call, not that of this render, so an answer that
    // began in the meantime is noticed.
    const isSent = await sendAfterCanvasSave(
      () => conversation.getState().isGenerating,
      (edited) => conversation.edit(message, edited),
      payload
    )
    if (isSent) close()
    return isSent
  }
  return (
    <div
      ref={showWhole}
      className="mx-auto w-[min(var(--measure)+2*var(--hang),100%-32px)] pt-3 pb-8"
    >
      <ChatInput
        {...files}
        ref={editor}
        hasAutoFocus
        draft={draft}
        draftMode="instead"
        defaultValues={{
          message: getDefaultRichEditorContent(message, session),
          files: message.files.map(toDefaultEditorFile)
        }}
        onSubmit={send}
        onEscape={() => {
          cancel()
          return true
        }}
        controls={
          <SivoButton variant="ghost" onClick={cancel}>
            {t("cancel_edit")}
          </SivoButton>
        }
      />
    </div>
  )
}

/** A long pasted text is folded here, so the field can begin far above the button that opened it. */
const showWhole = (element: Element | null): void => element?.scrollIntoView({ block: "nearest" })
