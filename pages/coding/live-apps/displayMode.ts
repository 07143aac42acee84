import type { McpUiDisplayMode } from "@modelcontextprotocol/ext-apps/app-bridge"
import { useEffect, useEffectEvent } from "react"

interface DisplayModeRequests {
  /** Null once it was done. */
  readonly appRequestedMode: McpUiDisplayMode | null
  readonly parentRequestedDisplayMode: McpUiDisplayMode | null
  readonly displayMode: McpUiDisplayMode
}

/** Where an app goes next; null to stay. Its own wish comes before that of the page around it. */
export const resolveMcpDisplayModeTransitionTarget = ({
  appRequestedMode,
  parentRequestedDisplayMode,
  displayMode
}: DisplayModeRequests): McpUiDisplayMode | null =>
  [appRequestedMode, parentRequestedDisplayMode].find(
    (mode) => mode !== null && mode !== displayMode
  ) ?? null

/** Tells each wish once. */
export function useCompleteDisplayModeRequest(
  requested: McpUiDisplayMode | null,
  onDisplayModeChange?: (mode: McpUiDisplayMode) => void
): void {
  const complete = useEffectEvent((mode: McpUiDisplayMode) => onDisplayModeChange?.(mode))
  useEffect(() => {
    if (requested !== null) complete(requested)
  }, [requested])
}
