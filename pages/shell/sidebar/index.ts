export { ChatSidebarContent, CodeSidebarContent, WorkSidebarContent } from "./lazyContent.ts"
export type { SidebarContentProps } from "./chats/SidebarContentProps.ts"
export { commandPaletteState } from "./command-palette/paletteState.ts"
