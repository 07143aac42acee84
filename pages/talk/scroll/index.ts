export { ChatShell } from "./ChatShell.tsx"
export type { FloatingSlotProps } from "./ChatShellConversation.tsx"
export { useChatShellStopFollowing } from "./useChatShellStopFollowing.ts"
export type { EarlierHistory } from "./ConversationScroll.ts"
