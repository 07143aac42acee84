import { createLateComponent } from "../../../base/design-system/index.ts"
import type { CodeMcpAppPart } from "../transcript/displayParts.ts"

/** Few sessions have an app, and it brings the whole protocol along. */
const LateMcpApp = createLateComponent<{ readonly part: CodeMcpAppPart }>(
  async () => (await import("./CodeMcpAppMessagePart.tsx")).CodeMcpAppMessagePart
)

export const drawMcpApp = (part: CodeMcpAppPart) => <LateMcpApp part={part} />
