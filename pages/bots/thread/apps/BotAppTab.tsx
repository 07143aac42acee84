/*
 * Shows an app that a plugin's tool call has opened, or a notice when the app is gone. The open
 * app is turned into the shape that the shared app view takes, and its page is loaded by bot and
 * app. Calls and messages from the app go through a server and a sender that are both bound to
 * this bot and app.
 */
import { useMemo } from "react"
import type { AppProvider } from "#shared/records/mcp-apps/AppProvider.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { McpAppErrorState } from "../../../parts/live-app-host/index.ts"
import { ServedMcpAppView, type McpAppControllerPart } from "../../../talk/live-apps/index.ts"
import { useBotId, useDadiVudClient } from "../../procedures/index.ts"
import type { AppCallResults } from "./appCallResults.ts"
import { BotAppLoadError } from "./BotAppLoadError.tsx"
import { botAppServer, sendAppMessage } from "./botAppServer.ts"
import { bridgedResult } from "./bridgedResult.ts"
import type { OpenApp } from "./openApps.ts"
import { useBotAppPage } from "./useBotAppPage.ts"

export interface BotAppTabProps {
  /** Null for one that nobody has any more. */
  readonly app: OpenApp | null
  /**
   * Has to be the instance to which the thread's results are delivered: a wait in any other would
   * end with null at its timeout.
   */
  readonly results: AppCallResults
  readonly onClose: () => void
}

/** An app that a bot's plugin has brought. */
export function BotAppTab({ app, ...host }: BotAppTabProps) {
  const t = useTranslations("Bots.apps")
  // The key mounts the resource anew for each call, so no state of one app is carried into
  // another, even if both come from the same tool.
  return app ? (
    <BotAppResource key={app.callId} app={app} {...host} />
  ) : (
    <McpAppErrorState inline={false} label={t("gone")} />
  )
}

function BotAppResource({
  app,
  results,
  onClose
}: Omit<BotAppTabProps, "app"> & { readonly app: OpenApp }) {
  const t = useTranslations("Bots.apps")
  const botId = useBotId()
  const client = useDadiVudClient()
  const page = useBotAppPage(botId, app)
  // Stays the same object until `app` changes, so rendering again doesn't hand the view a new
  // part.
  const part = useMemo(() => toPart(app), [app])
  // Server, sender and texts are made anew only when one of the dependencies changes; `t` is among
  // them so that the texts follow the language.
  const { server, sendMessage, refusals } = useMemo(() => {
    const atWork = { client, botId, app, newId: () => crypto.randomUUID() }
    const texts = {
      callFailed: t("call_failed"),
      callTimedOut: t("call_timed_out"),
      callsNotYet: t("calls_not_yet")
    }
    const unavailable = t("context_unavailable")
    return {
      server: botAppServer({ ...atWork, results, texts }),
      sendMessage: (message: Parameters<typeof sendAppMessage>[1]) =>
        sendAppMessage(atWork, message),
      refusals: { unavailable, "too-large": unavailable }
    }
  }, [client, botId, app, results, t])
  // Stands below all hooks, since React needs them to run in the same order on every render.
  if (page.hasFailed) return <BotAppLoadError onRetry={page.retry} />
  // The tab has a single display mode: whatever the app asks for, the answer is fullscreen.
  return (
    <ServedMcpAppView
      part={part}
      name={app.title}
      page={page}
      server={server}
      sendMessage={sendMessage}
      refusals={refusals}
      displayMode="fullscreen"
      onDisplayModeRequest={() => "fullscreen"}
      onCloseRequest={onClose}
    />
  )
}

/** As the host of apps knows it. */
function toPart({
  callId,
  threadId,
  pluginId,
  server,
  tool,
  input,
  result,
  metadata
}: OpenApp): McpAppControllerPart {
  // The call is given as done because its result is already there. Metadata is left out when there
  // is none, and the fields of the bridged result come last, so they win over any of the same
  // name.
  const provider: AppProvider = { type: "plugin", pluginName: pluginId, server }
  return {
    type: "mcp_app_resource",
    uri: `${server}/${tool}`,
    integrationId: pluginId,
    provider,
    context: { surface: "bots", contextId: threadId },
    toolCall: {
      type: "tool_call",
      id: callId,
      name: tool,
      isDone: true,
      publicArguments: input,
      ...(metadata && { publicMetadata: metadata }),
      ...bridgedResult(result)
    }
  }
}
