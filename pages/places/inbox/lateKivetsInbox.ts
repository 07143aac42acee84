import { createLateComponent } from "../../base/design-system/index.ts"
import type { KivetsInboxProps } from "./KivetsInbox.tsx"

/** Cards of bots are for those who have some. */
export const LateKivetsInbox = createLateComponent<KivetsInboxProps>(
  async () => (await import("./KivetsInbox.tsx")).KivetsInbox
)
