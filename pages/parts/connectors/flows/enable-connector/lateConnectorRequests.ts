/*
 * Puts the component behind a dynamic import; importing just its type statically keeps that import
 * lazy.
 */
import { createLateComponent } from "../../../../base/design-system/index.ts"
import type { ConnectorRequestsProps } from "./ConnectorRequests.tsx"

export const ConnectorRequests = createLateComponent<ConnectorRequestsProps>(
  async () => (await import("./ConnectorRequests.tsx")).ConnectorRequests
)
