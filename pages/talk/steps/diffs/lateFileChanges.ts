import { createLateComponent } from "../../../base/design-system/index.ts"
import { PlainFileChanges } from "../details/PlainFileChanges.tsx"

/** With the highlighter, which comes with the first edit that somebody opens. */
export const ColouredFileChanges = createLateComponent(
  async () => (await import("./ColouredFileChanges.tsx")).ColouredFileChanges,
  PlainFileChanges
)
