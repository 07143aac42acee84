import { createLateComponent } from "../../base/design-system/index.ts"
import type { CodeMcpAppPart } from "../session/index.ts"

/** Few sessions have an app, and it brings the whole protocol along. */
const LateMcpApp = createLateComponent<{ readonly part: CodeMcpAppPart }>(
  async () => (await import("./CodeMcpAppMessagePart.tsx")).CodeMcpAppMessagePart
)

export const drawMcpApp = (part: CodeMcpAppPart) => <LateMcpApp part={part} />
