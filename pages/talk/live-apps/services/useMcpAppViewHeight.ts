import { useCallback, useState } from "react"
import { MCP_APP_DEFAULT_VIEW_HEIGHT_PX } from "../../../parts/live-app-host/index.ts"

/** By view, in pixels. It keeps the page from jumping when an app is drawn again. */
const heights = new Map<string, number>()

export function useMcpAppViewHeight(viewKey: string | undefined): {
  readonly initialHeight: number
  readonly rememberHeight: (height: number) => void
} {
  const [initialHeight] = useState(
    () => (viewKey !== undefined && heights.get(viewKey)) || MCP_APP_DEFAULT_VIEW_HEIGHT_PX
  )
  const rememberHeight = useCallback(
    (height: number) => {
      if (viewKey !== undefined) heights.set(viewKey, height)
    },
    [viewKey]
  )
  return { initialHeight, rememberHeight }
}
