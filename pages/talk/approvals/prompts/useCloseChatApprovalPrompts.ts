import { useDesktop } from "../../../base/desktop-api/index.ts"
import { getLocalFolderApi } from "../../local-folders/index.ts"

/** Gives what takes back all questions of a chat, for whoever deletes it. */
export function useCloseChatApprovalPrompts(): (chatId: string) => Promise<void> {
  const api = getLocalFolderApi(useDesktop().desktopApi)
  return async (chatId) => {
    if (!api) return
    const { closeChatApprovalPrompts } = await import("./closeChatApprovalPrompts.ts")
    await closeChatApprovalPrompts(api, chatId)
  }
}
