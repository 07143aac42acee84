export {
  BotsSidebarContent,
  ChatSidebarContent,
  CodeSidebarContent,
  WorkSidebarContent
} from "./lazyContent.ts"
export type { SidebarContentProps } from "./chats/SidebarContentProps.ts"
