import { FILES_LAYER_TOOL_NAMES } from "#shared/desktop/files-layer/fileTools.ts"
import type { ChatMessage } from "#shared/records/chat/index.ts"
import type { SubMenuCallbacks } from "../../composer/index.ts"
import { useChat } from "../../conversation/index.ts"
import { useAreFoldersOffered } from "../useAreFoldersOffered.ts"
import { useChatLocalFolder } from "./useChatLocalFolder.ts"

/** The folders of the chat around, in the menu of its composer. */
export function ChatFolderMenu(callbacks: SubMenuCallbacks) {
  const { conversation, messages } = useChat()
  const items = useChatLocalFolder({
    ...conversation.place,
    isOffered: useAreFoldersOffered(),
    hasComputerCall: messages.some(hasComputerCall)
  })
  return items?.renderSubMenu(callbacks)
}

const names: ReadonlySet<string> = new Set(Object.values(FILES_LAYER_TOOL_NAMES))

const hasComputerCall = ({ contentChunks }: ChatMessage): boolean =>
  contentChunks?.some((chunk) => chunk.type === "tool_call" && names.has(chunk.name)) ?? false
