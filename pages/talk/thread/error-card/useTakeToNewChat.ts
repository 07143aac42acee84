/*
 * Gives a function that carries the last unsent question and the composer's contents over to the
 * draft of a new chat, then clears them here and leaves the deleted chat. The function is made
 * anew on each render, so it is no stable dependency for an effect or a memo.
 */
import { useSession } from "../../../service/account/index.ts"
import { useHostProductType } from "../../../service/product-surfaces/index.ts"
import { useLeaveDeletedChat } from "../../chat-actions/index.ts"
import { addToDraft, getDraftStore, useChatInput } from "../../composer/index.ts"
import { getNewChatDraftName, useChat } from "../../conversation/index.ts"
import { getDefaultRichEditorContent, toDefaultEditorFile } from "../../messages/index.ts"

/** For a chat that is gone: gives a function that takes to a new one what the service did not get here. */
export function useTakeToNewChat(): () => void {
  const { chatId, conversation, messages, productType: ownProductType } = useChat()
  const productType = useHostProductType(ownProductType)
  const session = useSession()?.session
  const input = useChatInput()
  const leaveDeletedChat = useLeaveDeletedChat()
  return () => {
    // Without a session there is no draft store to write to, so nothing is cleared either.
    if (!session || chatId === null) return
    const store = getDraftStore(session)
    const name = getNewChatDraftName({ productType })
    const question = messages.findLast((message) => conversation.isUnsent(message))
    if (question) {
      void addToDraft(store, name, {
        message: getDefaultRichEditorContent(question, session),
        files: question.files.map(toDefaultEditorFile)
      })
    }
    // Read before setValues empties the composer; a missing input counts as empty.
    const { message = [], files = [] } = input.current?.getValues() ?? {}
    void addToDraft(store, name, { message, files })
    input.current?.setValues({ message: [], files: [] })
    // Comes after the question has been handed to the draft, as it takes away the unsent state
    // that the search above needs.
    conversation.dropUnsent()
    leaveDeletedChat(chatId)
  }
}
