/*
 * Shows the web app that is open for the current chat in a side panel, and keeps the place beside
 * the chat to one thing at a time. Which app is open is kept outside the component, under the
 * conversation's name. The close button, leaving the chat and a panel opened later all end in
 * `closeWebApp`.
 */
import { useEffect, useRef, useSyncExternalStore } from "react"
import { IconLayers } from "../../base/design-system/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import { ChatSidePanel, SidePanelHeader, useFocusOfOpener } from "../../parts/side-panel/index.ts"
import { AppPage } from "../../parts/web-apps/index.ts"
import { useChat } from "../conversation/index.ts"
import { chatAppController } from "../live-apps/index.ts"
import { useReferencesPanel } from "../message-parts/index.ts"
import { useOptionalCanvaContext } from "../open-canvas/index.ts"
import { closeWebApp, useOpenWebApp, type OpenWebApp } from "./openWebApps.ts"

/** The service's web app that is open beside the chat, if there is one. It goes when the chat is left. */
export function QuorvelAppPanel() {
  const { name } = useChat().conversation
  const app = useOpenWebApp(name)
  // The cleanup still has the old name, so a change of chat closes the app of the chat that is
  // left.
  useEffect(() => () => closeWebApp(name), [name])
  // Another view mounts the panel anew, so that it takes its place from the start again.
  return app && <AppPanel key={app.viewId} app={app} onClose={() => closeWebApp(name)} />
}

interface AppPanelProps {
  readonly app: OpenWebApp
  readonly onClose: () => void
}

function AppPanel({ app: { entry, viewId }, onClose }: AppPanelProps) {
  const t = useTranslations("Chat.web_apps")
  useOnePanelAtATime(onClose)
  useFocusOfOpener()
  return (
    <ChatSidePanel label={entry.title} isForWriting>
      <SidePanelHeader
        title={entry.title}
        icon={<IconLayers size={16} aria-hidden className="shrink-0" />}
        closeLabel={t("close")}
        onClose={onClose}
      />
      <div className="min-h-0 flex-1">
        <AppPage entry={entry} viewId={viewId} />
      </div>
    </ChatSidePanel>
  )
}

/**
 * A plain yes or no: a change from one active app to another isn't a change here.
 */
const hasMcpApp = (): boolean => chatAppController.active !== null

/** An app takes the place of what stands beside the chat, and leaves it to what is opened after it. */
function useOnePanelAtATime(onClose: () => void): void {
  const references = useReferencesPanel()
  const { openCanva = null, setOpenCanva } = useOptionalCanvaContext() ?? {}
  const isOther =
    useSyncExternalStore(chatAppController.subscribe, hasMcpApp) ||
    openCanva !== null ||
    (references?.message ?? null) !== null
  // Tells what stood there before the app from what came after it. With references open at the
  // start, it is false and they are closed; then nothing else is open and it becomes true;
  // whatever opens next closes the app.
  const hasTakenPlace = useRef(false)
  useEffect(() => {
    if (!isOther) hasTakenPlace.current = true
    else if (hasTakenPlace.current) onClose()
    else {
      references?.setMessage(null)
      chatAppController.closeMcpApp()
      setOpenCanva?.(null)
    }
  }, [isOther, onClose, references, setOpenCanva])
}
