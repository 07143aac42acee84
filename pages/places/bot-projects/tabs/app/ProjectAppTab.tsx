import { useMemo } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { SivoLoaderCentered } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useRoomPost } from "../../../../bots/projects/index.ts"
import { BotAppLoadError, bridgedResult, useBotAppPage } from "../../../../bots/thread/index.ts"
import {
  MCP_APP_DEFAULT_VIEW_HEIGHT_PX,
  McpAppErrorState,
  McpAppFrame,
  type McpAppRequests
} from "../../../../parts/live-app-host/index.ts"
import { useRoomHost } from "../../page/RoomHost.tsx"
import { readPostedApp, type PostedApp } from "./postedApp.ts"

interface ProjectAppTabProps {
  readonly messageId: string
  readonly callId: string
}

/** An app that a bot has put into the room. */
export function ProjectAppTab({ messageId, callId }: ProjectAppTabProps) {
  const t = useTranslations("Bots.project_tabs")
  const { projectId } = useRoomHost()
  const { post, loadError } = useRoomPost(projectId, messageId)
  if (loadError) return <BotAppLoadError onRetry={loadError.retry} />
  if (!post) return <SivoLoaderCentered />
  const app = post.apps.map(readPostedApp).find((known) => known?.callId === callId)
  return app ? (
    <ProjectAppFrame app={app} />
  ) : (
    <McpAppErrorState inline={false} label={t("app_gone")} />
  )
}

function ProjectAppFrame({ app }: { readonly app: PostedApp }) {
  const t = useTranslations("Bots.project_tabs")
  const { title, input, result } = app
  const { page, sandboxUrl, hasFailed, retry } = useBotAppPage(OSKA_BOT_ID, app)
  const toolCall = useMemo(() => {
    const bridged = bridgedResult(result)
    return {
      isDone: true,
      publicArguments: JSON.stringify(input),
      ...bridged,
      resultSignature: JSON.stringify(bridged)
    }
  }, [input, result])
  const requests = useMemo(() => lookingOnly(t("app_only_shows")), [t])
  if (hasFailed) return <BotAppLoadError onRetry={retry} />
  if (!page || sandboxUrl === undefined) return <SivoLoaderCentered />
  return (
    <McpAppFrame
      title={title}
      page={page}
      sandboxUrl={sandboxUrl}
      toolCall={toolCall}
      requests={requests}
      displayMode="fullscreen"
      initialHeight={MCP_APP_DEFAULT_VIEW_HEIGHT_PX}
    />
  )
}

const refuse = async () => ({ isError: true })

/** Everybody in the room sees the app. What it may do belongs to the bot that has posted it. */
function lookingOnly(refusal: string): McpAppRequests {
  return {
    callTool: async () => ({ isError: true, content: [{ type: "text", text: refusal }] }),
    readResource: async () => ({ contents: [] }),
    listResources: async () => ({ resources: [] }),
    listResourceTemplates: async () => ({ resourceTemplates: [] }),
    downloadFile: refuse,
    openLink: refuse,
    sendMessage: refuse,
    updateModelContext: async () => ({}),
    requestDisplayMode: async () => ({ mode: "fullscreen" })
  }
}
