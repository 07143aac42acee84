import { PERMISSIONS, VISIBILITIES, type ProductType } from "#shared/records/chat/kinds.ts"
import type { ProjectRequest } from "#shared/service/project.ts"

/** Which chats a sidebar shows. */
export interface ChatHistoryQueryInput {
  /** Chats of every product when absent. */
  readonly productType?: ProductType
  readonly chatVisibility?: (typeof VISIBILITIES)[keyof typeof VISIBILITIES]
  readonly chatPermission?: (typeof PERMISSIONS)[keyof typeof PERMISSIONS]
  readonly includeProjectChats?: boolean
}

/** Chats of projects stand below their projects. The service gives no longer pages. */
export const allChatsQueryParams = { includeProjectChats: false, limit: 100 } as const

/** Pinned chats stand together, whether they are in a project or not. */
export const getPinnedChatQueryParams = (history: ChatHistoryQueryInput) =>
  ({ ...history, pinned: true }) as const

/** Of which chats a part of the sidebar tells. */
export type SidePanelChatMode = "all" | "shared" | "archived" | "expiring"

/** Asks for a project with its chats of that kind. */
export const getProjectChatsQueryInput = (
  id: string,
  sidePanelChatMode: SidePanelChatMode
): ProjectRequest => ({
  id,
  ...(sidePanelChatMode === "shared" && { chatVisibility: VISIBILITIES.PUBLIC }),
  ...(sidePanelChatMode === "archived" && { chatPermission: PERMISSIONS.READ_ONLY })
})
