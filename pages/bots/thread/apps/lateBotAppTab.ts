import { createLateComponent } from "../../../base/design-system/index.ts"
import type { BotAppTabProps } from "./BotAppTab.tsx"

/** Few threads show apps, and the first one brings the whole protocol along. */
export const LateBotAppTab = createLateComponent<BotAppTabProps>(
  async () => (await import("./BotAppTab.tsx")).BotAppTab
)
