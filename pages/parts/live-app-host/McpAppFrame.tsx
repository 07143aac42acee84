/*
 * Runs an MCP app in a frame and keeps it informed. A layout effect opens the connection as soon
 * as the frame is in the page; the app's requests are answered from the latest props. Once the app
 * reports that it is initialized, two further effects pass it the host context and the state of
 * the tool call. The refs for the connection, the teardown and what was sent belong together, and
 * cleanupConnection resets them as one. A failure puts an error state in place of the frame until
 * the user retries.
 */
import {
  buildAllowAttribute,
  type McpUiDisplayMode
} from "@modelcontextprotocol/ext-apps/app-bridge"
import { useEffect, useLayoutEffect, useRef, useState } from "react"
import { parseJson } from "#shared/helpers/values/parseJson.ts"
import { cn } from "../../base/design-system/index.ts"
import { GuestFrame } from "../../base/framed-pages/index.ts"
import { buildMcpCallToolResult } from "./buildMcpCallToolResult.ts"
import { MAX_IFRAME_HEIGHT_PX } from "./buildMcpHostContext.ts"
import { grantPermissions } from "./grantPermissions.ts"
import { cleanupConnection } from "./McpAppConnection.ts"
import type { McpAppRequests } from "./McpAppRequests.ts"
import { McpAppErrorState, McpAppLoadingState } from "./McpAppStates.tsx"
import type { McpToolCall } from "./McpToolCall.ts"
import { openMcpApp, type McpAppPage, type OpenedMcpApp } from "./openMcpApp.ts"
import {
  nothingSent,
  planMcpToolStateSync,
  type McpToolStateAction
} from "./planMcpToolStateSync.ts"
import { useStyledHostContext } from "./useStyledHostContext.ts"

export interface McpAppFrameProps {
  readonly title: string
  /** Always the same object for the same page. */
  readonly page: McpAppPage
  readonly sandboxUrl: string
  readonly toolCall: McpToolCall
  readonly requests: McpAppRequests
  readonly displayMode: McpUiDisplayMode
  readonly initialHeight: number
  readonly onHeight?: (height: number) => void
  readonly onInitialized?: () => void
  /** Without it an app cannot ask to be closed. */
  readonly onCloseRequest?: (() => void) | undefined
  readonly onEnded?: (reason: "closed" | "error") => void
}

/** An app at work. In an answer it is as high as it wants to be, anywhere else as high as its place. */
export function McpAppFrame(props: McpAppFrameProps) {
  const [attempt, setAttempt] = useState(0)
  // A new key discards the state, refs and frame of the failed attempt, so the next one starts
  // from nothing.
  return <OneAttempt key={attempt} {...props} onRetry={() => setAttempt(attempt + 1)} />
}

function OneAttempt({
  title,
  page,
  sandboxUrl,
  toolCall,
  displayMode,
  initialHeight,
  onRetry,
  ...latestProps
}: McpAppFrameProps & { readonly onRetry: () => void }) {
  const frame = useRef<HTMLIFrameElement>(null)
  const connection = useRef<OpenedMcpApp | null>(null)
  const isTeardownRequested = useRef(false)
  const sentState = useRef(nothingSent)
  const [status, setStatus] = useState<"opening" | "ready" | "failed">("opening")
  const [height, setHeight] = useState(initialHeight)
  const hostContext = useStyledHostContext({ displayMode, frame })
  // The connection's callbacks read props through this ref. Handlers and context may therefore
  // change with each render without reopening the app, which only a new page or sandboxUrl does.
  const latest = useRef({ ...latestProps, displayMode, hostContext })
  // Must stand before the effect that connects: layout effects run in order, and that one reads
  // hostContext from here.
  useLayoutEffect(() => {
    latest.current = { ...latestProps, displayMode, hostContext }
  })

  // Before the frame leaves the page, while the app can still hear that it has to go.
  useLayoutEffect(() => {
    if (!frame.current) return undefined
    let nextHeight = 0
    // The handle of the animation frame that is waiting. Zero is never a real handle and means
    // that none waits.
    let drawing = 0
    const fail = (): void => {
      cleanupConnection(connection, isTeardownRequested, sentState)
      setStatus("failed")
      latest.current.onEnded?.("error")
    }
    /** Lets the app tidy up before it goes. */
    const close = async (): Promise<void> => {
      const { onCloseRequest } = latest.current
      if (!onCloseRequest || isTeardownRequested.current) return
      // Set before the wait, so that a second request does nothing and the cleanup does not ask
      // the app to go once more.
      isTeardownRequested.current = true
      // A refusal, or no answer within a second, does not keep the app open.
      await connection.current?.bridge.teardownResource({}, { timeout: 1000 }).catch(() => {})
      onCloseRequest()
    }
    connection.current = openMcpApp({
      frame: frame.current,
      url: sandboxUrl,
      page,
      hostContext: latest.current.hostContext,
      requests: () => latest.current.requests,
      displayMode: () => latest.current.displayMode,
      onInitialized() {
        setStatus("ready")
        latest.current.onInitialized?.()
      },
      onHeight(height) {
        // The last height before the drawing wins: 300 and then 420.5 give 421, if the maximum
        // allows it.
        nextHeight = Math.min(Math.ceil(height), MAX_IFRAME_HEIGHT_PX)
        // However often it changes its mind, the page moves once a frame.
        drawing ||= requestAnimationFrame(() => {
          drawing = 0
          setHeight(nextHeight)
          latest.current.onHeight?.(nextHeight)
        })
      },
      onCloseRequest: () => void close(),
      onFailure: fail
    })
    return () => {
      cancelAnimationFrame(drawing)
      // After a failure the connection is already null, so an end reported as "error" is not
      // reported again as "closed".
      if (connection.current) latest.current.onEnded?.("closed")
      cleanupConnection(connection, isTeardownRequested, sentState)
    }
  }, [page, sandboxUrl])

  useEffect(() => {
    // Becoming ready sends the context too, which covers a change that came while the app was
    // opening.
    if (status === "ready") connection.current?.bridge.setHostContext(hostContext)
  }, [hostContext, status])

  useEffect(() => {
    const bridge = connection.current?.bridge
    if (status !== "ready" || !bridge) return
    const { actions, nextSentState } = planMcpToolStateSync(toolCall, sentState.current)
    // Stored before any message has settled, so that the next change of the call is planned
    // against what is already on its way.
    sentState.current = nextSentState
    const send: Record<McpToolStateAction, () => Promise<void>> = {
      send_input: () => bridge.sendToolInput({ arguments: readArguments(toolCall) }),
      send_input_partial: () => bridge.sendToolInputPartial({ arguments: readArguments(toolCall) }),
      send_result: () => bridge.sendToolResult(buildMcpCallToolResult(toolCall))
    }
    // The messages start in the planned order without waiting for each other, and one that fails
    // does not stop the rest.
    for (const action of actions) send[action]().catch(() => {})
  }, [status, toolCall])

  if (status === "failed") return <McpAppErrorState inline onRetry={onRetry} />
  const isInline = displayMode === "inline"
  return (
    <div
      className={cn("relative w-full", !isInline && "h-full")}
      style={isInline ? { height } : undefined}
    >
      <GuestFrame
        ref={frame}
        title={title}
        allow={buildAllowAttribute(grantPermissions(page.permissions))}
        className={cn("block size-full border-0", status === "opening" && "opacity-0")}
      />
      {status === "opening" && (
        <div className="absolute inset-0">
          <McpAppLoadingState inline fullHeight />
        </div>
      )}
    </div>
  )
}

/** Some tools tell their arguments as JSON, which is incomplete while it is being written. */
function readArguments({ publicArguments }: McpToolCall): Record<string, unknown> {
  if (typeof publicArguments !== "string") return { ...publicArguments }
  const parsed = parseJson(publicArguments)
  // The app gets an object whatever the text parses to: a bare 5 or null becomes {}.
  return typeof parsed === "object" && parsed !== null ? { ...parsed } : {}
}
