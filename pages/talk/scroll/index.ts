export { ChatShell } from "./ChatShell.tsx"
export type { FloatingSlotProps } from "./ChatShellConversation.tsx"
export { useChatShellStopFollowing } from "./useChatShellStopFollowing.ts"
