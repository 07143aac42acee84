export { ChatScrollToBottomButton } from "./ChatScrollToBottomButton.tsx"
export { ChatThread } from "./lateChatThread.tsx"
export { PendingInteraction, useIsAsked } from "./PendingInteraction.tsx"
