import { createLateComponent } from "../../../base/design-system/index.ts"
import type { FileChangesProps } from "../details/FileChangeDetails.tsx"
import { PlainFileChanges } from "../details/PlainFileChanges.tsx"

/** With the highlighter, which comes with the first edit that somebody opens. */
export const ColouredFileChanges = createLateComponent(
  async () => (await import("./ColouredFileChanges.tsx")).ColouredFileChanges,
  // Without its end: lines that are too long don't wrap there.
  ({ operations }: FileChangesProps) => <PlainFileChanges operations={operations} />
)
