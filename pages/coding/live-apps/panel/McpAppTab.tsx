/*
 * Shows one app of the session in a tab beside it. The tab knows just the id of a tool call; a
 * lookup finds the matching part in the thread and reports it into state, from where it goes both
 * to the shared controller and to the view. Newer answers of the same page can take over the tab
 * while it is open.
 */
import { useEffect, useState } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import { McpAppErrorState, McpAppLoadingState } from "../../../parts/live-app-host/index.ts"
import {
  McpAppProviders,
  useMcpAppController,
  type McpAppControllerPart
} from "../../../talk/live-apps/index.ts"
import { useCodeSession, useSessionThreadHost } from "../../session/index.ts"
import type { CodeMcpAppPart } from "../../session/index.ts"
import { CodeMcpAppResourceView } from "../CodeMcpAppResourceView.tsx"
import { toControllerPart } from "../toControllerPart.ts"
import { useMcpAppDisplay } from "../useMcpAppDisplay.ts"
import { McpAppArrivals } from "./McpAppArrivals.tsx"
import { ThreadMcpAppLookup, type FoundMcpApp } from "./ThreadMcpAppLookup.tsx"
import { useMcpAppPanel, type McpAppPanelInput } from "./useMcpAppPanel.ts"
import { useThreadMcpApps } from "./useThreadMcpApps.ts"

/** An app of the session, beside it. */
export function McpAppTab(input: McpAppPanelInput) {
  const { sessionId } = useSessionThreadHost()
  return (
    sessionId !== null && (
      <McpAppProviders contextId={sessionId}>
        <OpenApp {...input} sessionId={sessionId} />
      </McpAppProviders>
    )
  )
}

/**
 * Kept outside the component so that its identity is stable and the effect attaching it does not
 * run again on each render.
 */
const host = { canDisplay: ({ context }: McpAppControllerPart) => context.surface === "code" }

function OpenApp({ toolCallId, sessionId }: McpAppPanelInput & { readonly sessionId: string }) {
  const t = useTranslations("Code.session.thread.mcp_app")
  const controller = useMcpAppController()
  const isRead = useCodeSession().state !== null
  const [found, setFound] = useState<FoundMcpApp | null>(null)
  useEffect(() => controller.attachMcpAppDisplayHost(host), [controller])
  useEffect(() => {
    // On a change of session or when the tab goes away, the context is left and the app closed, so
    // that the controller does not keep an app of the former session.
    const leave = controller.enterMcpAppContext({ surface: "code", contextId: sessionId })
    return () => {
      leave()
      controller.closeMcpApp()
    }
  }, [controller, sessionId])
  // When the tab moves to another call, the state can still hold the previous app for a moment.
  // Comparing ids keeps that one from being shown or opened under the new call.
  const part = found?.toolCallId === toolCallId ? found.part : null
  useEffect(() => {
    if (part) controller.openMcpApp(toControllerPart(part, sessionId))
  }, [controller, part, sessionId])
  // The lookup stays mounted in every state, as it is what fills the state. The key remounts the
  // shown app for each call, so arrivals are counted afresh: once "c" has replaced "b", "c" must
  // be among the known ids, or a later "d" would never take its place.
  return (
    <>
      <ThreadMcpAppLookup toolCallId={toolCallId} onChange={setFound} />
      {part ? (
        <ShownApp key={toolCallId} part={part} sessionId={sessionId} />
      ) : isRead ? (
        <McpAppErrorState inline label={t("gone")} />
      ) : (
        <McpAppLoadingState inline fullHeight />
      )}
    </>
  )
}

interface ShownAppProps {
  readonly part: CodeMcpAppPart
  readonly sessionId: string
}

function ShownApp({ part, sessionId }: ShownAppProps) {
  const { name } = useMcpAppDisplay(part)
  const panel = useMcpAppPanel()
  return (
    <>
      <McpAppArrivals
        mcpAppParts={useThreadMcpApps()}
        pickedKey={part.toolCall.id}
        onArrival={(arrived) => panel.open(toControllerPart(arrived, sessionId), name)}
      />
      <CodeMcpAppResourceView
        part={toControllerPart(part, sessionId)}
        name={name}
        displayMode="fullscreen"
        onCloseRequest={panel.close}
        onDisplayModeRequest={(mode) => {
          // A tab has no other mode to offer, so every wish except inline is answered with
          // fullscreen.
          if (mode !== "inline") return "fullscreen"
          // The app gets its answer first: it is drawn anew in the thread.
          setTimeout(panel.close)
          return mode
        }}
      />
    </>
  )
}
