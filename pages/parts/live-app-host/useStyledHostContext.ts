import type {
  McpUiDisplayMode,
  McpUiHostContext,
  McpUiStyles
} from "@modelcontextprotocol/ext-apps/app-bridge"
import { useLayoutEffect, useMemo, useState, type RefObject } from "react"
import { computeHostStyleVariables } from "./computeHostStyleVariables.ts"
import { useMcpHostContext } from "./useMcpHostContext.ts"

interface Look {
  /** In which it was read. */
  readonly theme?: McpUiHostContext["theme"]
  readonly variables: McpUiStyles
}

/** What an app is told of its place, with the page's look. */
export function useStyledHostContext({
  displayMode,
  frame
}: {
  readonly displayMode: McpUiDisplayMode
  readonly frame: RefObject<HTMLElement | null>
}): McpUiHostContext {
  const [containerWidth, setContainerWidth] = useState(0)
  const context = useMcpHostContext({ displayMode, containerWidth })
  const [look, setLook] = useState<Look>(() => ({ variables: computeHostStyleVariables() }))
  const { theme } = context
  useLayoutEffect(() => {
    // The page gets the colours of another theme in the same step.
    const drawing = requestAnimationFrame(() => {
      setLook({ theme, variables: computeHostStyleVariables() })
    })
    return () => cancelAnimationFrame(drawing)
  }, [theme])
  useLayoutEffect(() => {
    if (!frame.current) return undefined
    const observer = new ResizeObserver(([entry]) => {
      setContainerWidth(Math.round(entry?.contentRect.width ?? 0))
    })
    observer.observe(frame.current)
    return () => observer.disconnect()
  }, [frame])
  return useMemo(() => ({ ...context, styles: { variables: look.variables } }), [context, look])
}
