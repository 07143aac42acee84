import { createLateComponent } from "../../../../base/design-system/index.ts"
import type { AgentInstructionsFieldProps } from "./AgentInstructionsField.tsx"
import type { AgentTrialChatProps } from "./AgentTrialChat.tsx"

/** The editor is large, and only the page of an agent shows it outside of chats. */
export const AgentInstructionsField = createLateComponent<AgentInstructionsFieldProps>(
  async () => (await import("./AgentInstructionsField.tsx")).AgentInstructionsField
)

export const AgentTrialChat = createLateComponent<AgentTrialChatProps>(
  async () => (await import("./AgentTrialChat.tsx")).AgentTrialChat
)
