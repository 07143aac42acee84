export { Message, type MessageProps } from "./Message.tsx"
export { MessageColumn } from "./MessageColumn.tsx"
export { MessageAction } from "./bar/MessageAction.tsx"
export {
  MessageInteractionContainer,
  MessageInteractionSection
} from "./bar/MessageInteractionContainer.tsx"
export { MessageStatus } from "./bar/MessageStatus.tsx"
export { MessageWithBar } from "./bar/MessageWithBar.tsx"
export { ReactionPromptProvider } from "./bar/reactions/ReactionPromptContext.tsx"
export { getDefaultRichEditorContent, toDefaultEditorFile } from "./editing/sentMessageDefaults.ts"
export { SentMessageEditor } from "./editing/SentMessageEditor.tsx"
export { pageReadAloud } from "./read-aloud/pageReadAloud.ts"
export { useReadAloudTracking, useReadingEndsWithChat } from "./read-aloud/useReadAloudTracking.ts"
