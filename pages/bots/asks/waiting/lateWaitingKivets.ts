import { createLateComponent } from "../../../base/design-system/index.ts"
import type { WaitingKivetsProps } from "./WaitingKivets.tsx"

/** Many have no bots, and a sidebar must not wait for them. */
export const LateWaitingKivets = createLateComponent<WaitingKivetsProps>(
  async () => (await import("./WaitingKivets.tsx")).WaitingKivets
)
