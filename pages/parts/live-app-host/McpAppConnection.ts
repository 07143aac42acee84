import type { AppBridge } from "@modelcontextprotocol/ext-apps/app-bridge"
import { nothingSent, type McpToolSentState } from "./planMcpToolStateSync.ts"

export interface McpAppConnection {
  readonly bridge: Pick<AppBridge, "teardownResource">
  readonly transport: { readonly close: () => Promise<void> }
}

interface Holder<Value> {
  current: Value
}

/** Ends a connection, if there is one. The next one begins as if the app had never been told anything. */
export function cleanupConnection(
  connection: Holder<McpAppConnection | null>,
  /** The app already knows that it has to go. */
  isTeardownRequested: Holder<boolean>,
  sentState: Holder<McpToolSentState>
): void {
  if (connection.current) {
    const { bridge, transport } = connection.current
    if (!isTeardownRequested.current) bridge.teardownResource({}).catch(() => {})
    void transport.close()
  }
  connection.current = null
  isTeardownRequested.current = false
  sentState.current = nothingSent
}
