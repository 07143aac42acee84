import { createLateComponent } from "../../../base/design-system/index.ts"
import type { AvatarPortraitProps } from "../looks/AvatarPortrait.tsx"

/** What draws in three dimensions is larger than all the rest of a page. */
export const LateLivePortrait = createLateComponent<AvatarPortraitProps>(
  async () => (await import("./LivePortrait.tsx")).LivePortrait,
  ({ renderStill }) => renderStill(true)
)
