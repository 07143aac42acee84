export { SideChat, type SideChatProps } from "./SideChat.tsx"
