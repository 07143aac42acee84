import { createLateComponent } from "../../../base/design-system/index.ts"
import type { MeetingChatPanelProps } from "./MeetingChatPanel.tsx"

/** The composer is large: a meeting can be read before it is there. */
export const MeetingChatPanel = createLateComponent<MeetingChatPanelProps>(
  async () => (await import("./MeetingChatPanel.tsx")).MeetingChatPanel
)
