import { useMemo, useState } from "react"
import { SivoLoaderCentered } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useBotState } from "../../../../bots/procedures/index.ts"
import { useRoomPost } from "../../../../bots/projects/index.ts"
import {
  BotAppLoadError,
  createAppCallResults,
  LateBotAppTab,
  useAppThread
} from "../../../../bots/thread/index.ts"
import { usePanelActions } from "../../../../panels/dock/index.ts"
import { McpAppErrorState } from "../../../../parts/live-app-host/index.ts"
import { useRoomHost } from "../../page/RoomHost.tsx"
import { readPostedApp, type PostedApp } from "./postedApp.ts"

interface ProjectAppTabProps {
  readonly tabId: string
  readonly messageId: string
  readonly callId: string
}

/** An app that a bot has put into the room. */
export function ProjectAppTab({ tabId, messageId, callId }: ProjectAppTabProps) {
  const t = useTranslations("Bots.project_tabs")
  const { projectId } = useRoomHost()
  const { closeTab } = usePanelActions()
  const { post, loadError } = useRoomPost(projectId, messageId)
  const apps = post?.apps
  const app = useMemo(
    () => apps?.map(readPostedApp).find((known) => known?.callId === callId),
    [apps, callId]
  )
  if (loadError) return <BotAppLoadError onRetry={loadError.retry} />
  if (!post) return <SivoLoaderCentered />
  return app ? (
    <UsedApp app={app} onClose={() => closeTab(tabId)} />
  ) : (
    <McpAppErrorState inline={false} label={t("app_gone")} />
  )
}

interface UsedAppProps {
  readonly app: PostedApp
  readonly onClose: () => void
}

/** Whoever opens an app uses it through their own chief: it does no more for them than that one may. */
function UsedApp(props: UsedAppProps) {
  const t = useTranslations("Bots.project_tabs")
  const chief = useBotState()
  switch (chief.kind) {
    case "ready":
      return <AppOfThread {...props} threadId={chief.state.orchestrator.id} />
    case "starting":
    case "not_started":
      return <SivoLoaderCentered />
    case "unavailable":
      return <BotAppLoadError onRetry={chief.retry} />
    case "stopped":
    case "start_failed":
      return <BotAppLoadError onRetry={chief.start} />
    default:
      return <McpAppErrorState inline={false} label={t("app_needs_chief")} />
  }
}

function AppOfThread({ app, threadId, onClose }: UsedAppProps & { readonly threadId: string }) {
  const [results] = useState(createAppCallResults)
  useAppThread({ threadId, results, callId: null })
  const open = useMemo(() => ({ ...app, threadId, metadata: undefined }), [app, threadId])
  return <LateBotAppTab app={open} results={results} onClose={onClose} />
}
