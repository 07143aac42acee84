import { createLateComponent } from "../../base/design-system/index.ts"
import type { PartProps } from "../message-parts/index.ts"

/** Few answers have an app, and it brings the whole protocol along. */
export const LateMcpAppMessagePart = createLateComponent<PartProps<"mcp_app_resource">>(
  async () => (await import("./McpAppMessagePart.tsx")).McpAppMessagePart
)
