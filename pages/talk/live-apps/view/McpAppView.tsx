import type { McpUiDisplayMode } from "@modelcontextprotocol/ext-apps/app-bridge"
import { useMemo } from "react"
import type { AppProvider } from "#shared/records/mcp-apps/AppProvider.ts"
import {
  McpAppFrame,
  McpAppErrorState,
  McpAppLoadingState,
  type McpAppRequests,
  type McpServerHandlers
} from "../../../parts/live-app-host/index.ts"
import { isBlank, joinMessages, useChatInput } from "../../composer/index.ts"
import { getMcpAppProvider } from "../../message-model/index.ts"
import {
  getMcpAppControllerPartKey,
  type McpAppControllerPart
} from "../controller/McpAppControllerPart.ts"
import { getMcpAppInteractionSource } from "../interactions/getMcpAppInteractionSource.ts"
import { useMcpAppInteractions } from "../interactions/McpAppInteractionsProvider.tsx"
import { createMcpAppDownloadHandler } from "../services/createMcpAppDownloadHandler.ts"
import { useMcpAppTracking } from "../services/useMcpAppTracking.ts"
import { useMcpAppViewHeight } from "../services/useMcpAppViewHeight.ts"
import { extractTextContent } from "./extractTextContent.ts"
import { readContextText } from "./readContextText.ts"
import { useAppLinks } from "./useAppLinks.tsx"
import { useMcpAppPage, type McpAppPageRead } from "./useMcpAppPage.ts"
import { useServerHandlers } from "./useServerHandlers.ts"

export interface McpAppViewProps {
  readonly part: McpAppControllerPart
  readonly name: string
  readonly displayMode: McpUiDisplayMode
  /** The app wants another place. Gives the one that it gets. */
  readonly onDisplayModeRequest: (mode: McpUiDisplayMode) => McpUiDisplayMode
  /** The app has written something into the message field, which must be seen. */
  readonly onMessage?: () => void
  /** Where the app can go away. */
  readonly onCloseRequest?: () => void
}

/** A live app whose page and tools the service has. */
export function McpAppView(props: McpAppViewProps) {
  const { part } = props
  const provider = useAppProvider(part)
  const page = useMcpAppPage(part, part.context.contextId)
  return <ServedMcpAppView {...props} page={page} server={useServerHandlers(provider)} />
}

function useAppProvider({ provider, integrationId }: McpAppControllerPart): AppProvider {
  return useMemo(() => getMcpAppProvider({ provider, integrationId }), [provider, integrationId])
}

export interface ServedMcpAppViewProps extends McpAppViewProps {
  readonly page: McpAppPageRead
  /** Answers for the app's own server, wherever that is. */
  readonly server: McpServerHandlers
  /** Takes what the app says in its user's name. Without it that goes into the message field. */
  readonly sendMessage?: McpAppRequests["sendMessage"]
  /** What the app reads when nobody takes what it tells the model. */
  readonly refusals?: Readonly<Record<"unavailable" | "too-large", string>>
}

/** A live app with all that it may ask of the page. */
export function ServedMcpAppView({
  part,
  name,
  displayMode,
  page: { page, sandboxUrl, hasFailed, retry },
  server,
  sendMessage,
  refusals,
  onDisplayModeRequest,
  onMessage,
  onCloseRequest
}: ServedMcpAppViewProps) {
  const { context, toolCall, uri } = part
  const viewKey = getMcpAppControllerPartKey(part)
  const provider = useAppProvider(part)
  const { initialHeight, rememberHeight } = useMcpAppViewHeight(
    displayMode === "inline" ? viewKey : undefined
  )
  const tracking = useMcpAppTracking(viewKey, part)
  const interactions = useMcpAppInteractions(context)
  const composer = useChatInput()
  const { openLink, question } = useAppLinks()

  const saveFiles = useMemo(
    () =>
      createMcpAppDownloadHandler(async (linked) => server.readResource({ uri: linked }), ignore),
    [server]
  )

  // It would speak in the user's name. So the user reads it first, goes to the message field and sends it.
  const writeMessage: McpAppRequests["sendMessage"] = async ({ content }) => {
    const message = extractTextContent(content)
    const field = composer.current
    if (!field || isBlank(message)) return { isError: true }
    field.setValues({ message: joinMessages(field.getValues().message, message) })
    onMessage?.()
    return {}
  }

  const requests: McpAppRequests = {
    ...server,
    callTool: tracking.callTool(server.callTool),
    openLink,
    downloadFile: saveFiles,
    sendMessage: tracking.sendMessage(sendMessage ?? writeMessage),
    updateModelContext: async (params) => {
      const source = getMcpAppInteractionSource({ provider, toolCall, resourceUri: uri })
      const content = readContextText(params)
      const outcome = interactions?.update({ source, content }, "replace") ?? "unavailable"
      if (outcome !== "taken") {
        throw new Error(refusals?.[outcome] ?? `The context was not taken: ${outcome}`)
      }
      return {}
    },
    requestDisplayMode: async ({ mode }) => ({ mode: onDisplayModeRequest(mode) })
  }

  const toolCallForApp = useMemo(() => {
    const { publicResult, publicMetadata } = toolCall
    return { ...toolCall, resultSignature: JSON.stringify([publicResult, publicMetadata]) }
  }, [toolCall])

  if (hasFailed) return <McpAppErrorState inline onRetry={retry} />
  if (!page || sandboxUrl === undefined) {
    return (
      <McpAppLoadingState inline fullHeight={displayMode !== "inline"} height={initialHeight} />
    )
  }
  return (
    <>
      <McpAppFrame
        title={name}
        page={page}
        sandboxUrl={sandboxUrl}
        toolCall={toolCallForApp}
        requests={requests}
        displayMode={displayMode}
        initialHeight={initialHeight}
        onHeight={rememberHeight}
        onInitialized={() => tracking.initialized(displayMode)}
        onCloseRequest={onCloseRequest}
        onEnded={(reason) => tracking.ended(reason)}
      />
      {question}
    </>
  )
}

/** The window itself tells of what it saves. */
const ignore = (): void => {}
