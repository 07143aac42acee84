/*
 * Keeps one tracking per view key in a map outside React, so a view that is mounted again goes on
 * with the one it had.
 */
import { useState } from "react"
import { getMcpAppProvider, type McpAppPart } from "../../message-model/index.ts"
import { McpAppTracking } from "./McpAppTracking.ts"

/** By view: one that has changed its place tells where it was before. */
const trackings = new Map<string, McpAppTracking>()

export function useMcpAppTracking(viewKey: string, part: McpAppPart): McpAppTracking {
  // Runs on mount alone: a later change of key or part does not swap the tracking.
  const [tracking] = useState(() => {
    const known = trackings.get(viewKey)
    if (known) return known
    const made = new McpAppTracking({
      integration_name: part.toolCall.integration?.name ?? null,
      provider_type: getMcpAppProvider(part).type,
      resource_uri: part.uri
    })
    trackings.set(viewKey, made)
    return made
  })
  return tracking
}
