import { lazy } from "react"

const loadContent = () => import("./chats/ProductSidebarContent.tsx")

/** The window is drawn first: the lists come after it anyway, and bring their menus and drags. */
export const ChatSidebarContent = lazy(async () => {
  const { ChatSidebarContent } = await loadContent()
  return { default: ChatSidebarContent }
})

export const WorkSidebarContent = lazy(async () => {
  const { WorkSidebarContent } = await loadContent()
  return { default: WorkSidebarContent }
})

export const BotsSidebarContent = lazy(async () => {
  const { BotsSidebarContent } = await import("./bots/BotsSidebarContent.tsx")
  return { default: BotsSidebarContent }
})

export const CodeSidebarContent = lazy(async () => {
  const { CodeSidebarContent } = await import("./code-sessions/CodeSidebarContent.tsx")
  return { default: CodeSidebarContent }
})
