import { workSidebarSectionSchema, type WorkSidebarSection } from "./sectionOrder.ts"

export const SECTION_DRAG_TYPE = "application/x-wendle-sidebar-section"
export const PROJECT_DRAG_TYPE = "application/x-wendle-project"
export const PINNED_APP_DRAG_TYPE = "application/x-wendle-pinned-app"
export const CHAT_DRAG_TYPE = "application/x-wendle-chat"
/** Beside the chat's own. Over a target only the types can be read, not the data. */
export const PINNED_CHAT_DRAG_TYPE = "application/x-wendle-pinned-chat"

export type SidebarDrag =
  | { readonly kind: "section"; readonly section: WorkSidebarSection }
  | { readonly kind: "project"; readonly projectId: string }
  | { readonly kind: "app"; readonly appId: string }
  | { readonly kind: "chat"; readonly chatId: string; readonly isPinned: boolean }

export const getChatIdFromDataTransfer = (data: DataTransfer): string =>
  data.getData(CHAT_DRAG_TYPE)

/** What of the sidebar is being dragged, if it is something of the sidebar. */
export function getSidebarDrag(data: DataTransfer): SidebarDrag | null {
  const section = workSidebarSectionSchema.safeParse(data.getData(SECTION_DRAG_TYPE))
  if (section.success) return { kind: "section", section: section.data }
  const projectId = data.getData(PROJECT_DRAG_TYPE)
  if (projectId) return { kind: "project", projectId }
  const appId = data.getData(PINNED_APP_DRAG_TYPE)
  if (appId) return { kind: "app", appId }
  const chatId = getChatIdFromDataTransfer(data)
  if (!chatId) return null
  return { kind: "chat", chatId, isPinned: data.types.includes(PINNED_CHAT_DRAG_TYPE) }
}
