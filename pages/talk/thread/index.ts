export { ChatScrollToBottomButton } from "./ChatScrollToBottomButton.tsx"
export { ChatThread } from "./ChatThread.tsx"
export { PendingInteraction, useIsAsked } from "./PendingInteraction.tsx"
