import { createLateComponent } from "../../base/design-system/index.ts"
import type { ChatTitleFieldProps } from "./ChatTitleField.tsx"

/** Brings the editor, which lists of chats have no other use for. */
export const ChatTitleField = createLateComponent<ChatTitleFieldProps>(
  async () => (await import("./ChatTitleField.tsx")).ChatTitleField
)
