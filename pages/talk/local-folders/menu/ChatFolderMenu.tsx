/*
 * Takes the place and messages of the surrounding chat and renders the folder submenu for it, or
 * nothing when the hook gives null. One computer call in one message is enough for the connection
 * to matter.
 */
import type { SubMenuCallbacks } from "../../composer/index.ts"
import { useChat } from "../../conversation/index.ts"
import { isComputerCall } from "../requests/isComputerCall.ts"
import { useAreFoldersOffered } from "../useAreFoldersOffered.ts"
import { useChatLocalFolder } from "./useChatLocalFolder.ts"

/** The folders of the chat around, in the menu of its composer. */
export function ChatFolderMenu(callbacks: SubMenuCallbacks) {
  const { conversation, messages } = useChat()
  const items = useChatLocalFolder({
    ...conversation.place,
    isOffered: useAreFoldersOffered(),
    hasComputerCall: messages.some(({ contentChunks }) => contentChunks?.some(isComputerCall))
  })
  return items?.renderSubMenu(callbacks)
}
