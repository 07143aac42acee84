export { VoiceConversationCard } from "./card/VoiceConversationCard.tsx"
export { useVoiceConversationChatEvents } from "./useVoiceConversationChatEvents.ts"
export { VoiceConversationButton } from "./VoiceConversationButton.tsx"
export { VoiceConversationProvider } from "./VoiceConversationProvider.tsx"
