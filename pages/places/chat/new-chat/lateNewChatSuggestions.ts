import { createLateComponent } from "../../../base/design-system/index.ts"

/** They wait for the service anyway. */
export const NewChatSuggestions = createLateComponent(
  async () => (await import("./NewChatSuggestions.tsx")).NewChatSuggestions
)
