/*
 * Shows an app within a session's thread and moves it to the panel beside it and back. Both the
 * app and the user can ask for a move; each wish is kept as state, resolved into one target and
 * carried out by `useCompleteDisplayModeRequest`. Whether the app is beside is not stored here but
 * read from the controller, by comparing its active part with this one.
 */
import type { McpUiDisplayMode } from "@modelcontextprotocol/ext-apps/app-bridge"
import { useEffect, useState } from "react"
import { useTranslations } from "../../base/i18n/index.ts"
import {
  getMcpAppControllerPartKey,
  McpAppCard,
  McpAppProviders,
  useMcpAppController,
  useMcpAppControllerState
} from "../../talk/live-apps/index.ts"
import { useSessionThreadHost } from "../session/index.ts"
import type { CodeMcpAppPart } from "../session/index.ts"
import { carryAppContext } from "./carryAppContext.ts"
import { CodeMcpAppResourceView } from "./CodeMcpAppResourceView.tsx"
import {
  resolveMcpDisplayModeTransitionTarget,
  useCompleteDisplayModeRequest
} from "./displayMode.ts"
import { McpAppDisplayIconView } from "./McpAppDisplayIconView.tsx"
import { useMcpAppPanel } from "./panel/useMcpAppPanel.ts"
import { toControllerPart } from "./toControllerPart.ts"
import { useMcpAppDisplay } from "./useMcpAppDisplay.ts"

interface CodeMcpAppMessagePartProps {
  readonly part: CodeMcpAppPart
}

/** An app in an answer of a session. It can be opened beside it. */
export function CodeMcpAppMessagePart({ part }: CodeMcpAppMessagePartProps) {
  const { sessionId } = useSessionThreadHost()
  // Without a session nothing is shown, since the providers and the part both need its id.
  return (
    sessionId !== null && (
      <McpAppProviders contextId={sessionId}>
        <AppInThread part={part} sessionId={sessionId} />
      </McpAppProviders>
    )
  )
}

function AppInThread({ part, sessionId }: CodeMcpAppMessagePartProps & { sessionId: string }) {
  const t = useTranslations("Code.session.thread.mcp_app")
  const own = toControllerPart(part, sessionId)
  const { registerMcpAppPart } = useMcpAppController()
  // What registering returns serves as the effect's cleanup. The effect runs again whenever `own`
  // is a different object.
  useEffect(() => registerMcpAppPart(own), [registerMcpAppPart, own])
  useEffect(carryAppContext, [])
  const { activeMcpAppInCurrentContext: active } = useMcpAppControllerState()
  // Compared by key, because the active part need not be the same object as `own`.
  const isBeside =
    active !== null && getMcpAppControllerPartKey(active) === getMcpAppControllerPartKey(own)
  const display = useMcpAppDisplay(part)
  const panel = useMcpAppPanel()

  // The app's wish and the user's press are kept apart, as the resolver takes them as separate
  // inputs.
  const [appRequestedMode, setAppRequestedMode] = useState<McpUiDisplayMode | null>(null)
  const [pressedMode, setPressedMode] = useState<McpUiDisplayMode | null>(null)
  const target = resolveMcpDisplayModeTransitionTarget({
    appRequestedMode,
    parentRequestedDisplayMode: pressedMode,
    displayMode: isBeside ? "fullscreen" : "inline"
  })
  // Both wishes are cleared once a move is carried out. One left standing would still be an input
  // to the resolver on later renders and could act against the next press.
  useCompleteDisplayModeRequest(target, (mode) => {
    setAppRequestedMode(null)
    setPressedMode(null)
    if (mode === "inline") panel.close()
    else panel.open(own, display.name)
  })
  return (
    <McpAppCard
      name={display.name}
      icon={<McpAppDisplayIconView {...display} />}
      labels={{ isBeside: t("is_beside"), openBeside: t("open_beside"), showHere: t("show_here") }}
      isBeside={isBeside}
      onMove={() => setPressedMode(isBeside ? "inline" : "fullscreen")}
    >
      <CodeMcpAppResourceView
        part={own}
        name={display.name}
        displayMode="inline"
        onDisplayModeRequest={(mode) => {
          // From within the thread an app can only ask to go beside. Any other mode is answered
          // with "inline" and changes nothing.
          if (mode !== "fullscreen") return "inline"
          // This only records the wish: the app gets its answer at once, and the panel opens when
          // the hook above completes the move.
          setAppRequestedMode(mode)
          return mode
        }}
      />
    </McpAppCard>
  )
}
