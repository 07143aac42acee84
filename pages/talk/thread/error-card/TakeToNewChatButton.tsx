/*
 * A click copies the last unsent question and what stands in the composer into the draft of a new
 * chat, then clears both here and leaves the deleted chat. Session and product type decide which
 * draft that is. The handler reads the conversation and the composer before it clears them, so the
 * copying has to stay ahead of the clearing.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useSession } from "../../../service/account/index.ts"
import { useHostProductType } from "../../../service/product-surfaces/index.ts"
import { useLeaveDeletedChat } from "../../chat-actions/index.ts"
import { addToDraft, composerDrafts, useChatInput } from "../../composer/index.ts"
import { getNewChatDraftName, useChat } from "../../conversation/index.ts"
import { getDefaultRichEditorContent, toDefaultEditorFile } from "../../messages/index.ts"

/** For a chat that is gone: takes to a new one what the service did not get here. */
export function TakeToNewChatButton() {
  const t = useTranslations("Chat.message_error_card")
  const { chatId, conversation, messages, productType: ownProductType } = useChat()
  const productType = useHostProductType(ownProductType)
  const session = useSession()?.session
  const input = useChatInput()
  const leaveDeletedChat = useLeaveDeletedChat()
  const take = (): void => {
    if (!session || chatId === null) return
    const store = composerDrafts(session)
    const name = getNewChatDraftName({ productType })
    // Has to be looked up before dropUnsent below, which clears what isUnsent goes by.
    const question = messages.findLast((message) => conversation.isUnsent(message))
    if (question) {
      void addToDraft(store, name, {
        message: getDefaultRichEditorContent(question, session),
        files: question.files.map(toDefaultEditorFile)
      })
    }
    // With no input mounted both lists are empty, and the steps after this still run.
    const { message = [], files = [] } = input.current?.getValues() ?? {}
    void addToDraft(store, name, { message, files })
    input.current?.setValues({ message: [], files: [] })
    conversation.dropUnsent()
    leaveDeletedChat(chatId)
  }
  return (
    <SivoButton variant="ghost" onClick={take}>
      {t("new_chat_cta")}
    </SivoButton>
  )
}
