export { ChatSidebarContent, WorkSidebarContent } from "./chats/ProductSidebarContent.tsx"
export type { SidebarContentProps } from "./chats/SidebarContentProps.ts"
export { commandPaletteState } from "./command-palette/paletteState.ts"
