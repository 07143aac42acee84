import { useNavigate, useSearch } from "@tanstack/react-router"
import { useEffect, useEffectEvent, useMemo, useState, type ReactNode } from "react"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import {
  createAppCallResults,
  createOpenApps,
  ThreadWriting,
  type OpenApp
} from "../../../bots/thread/index.ts"
import { BrowserViewProvider } from "../../../panels/browser/index.ts"
import {
  isPanelGroupVisible,
  listGroups,
  PanelDockProvider,
  PanelLayout,
  usePanelActions,
  usePanelSnapshot
} from "../../../panels/dock/index.ts"
import { BotLinkOpener } from "../../../parts/links/index.ts"
import { BOT_DOCUMENT_PARAM, BOT_THREAD_PARAM } from "../../../service/navigation/index.ts"
import { BotHeader, BotPanelShortcuts } from "../panels/BotHeader.tsx"
import { BOT_PANEL_KIND } from "../panels/panelTargets.ts"
import { useOpenBotPanelTarget } from "../panels/useOpenBotPanelTarget.ts"
import { toAppTab } from "./AppTab.tsx"
import { BotPageHostContext, type BotPageHost } from "./BotPageHost.ts"
import { findThread } from "./findThread.ts"
import { useBotPanelContributions } from "./useBotPanelContributions.tsx"
import { useBotPanelsScope } from "./useBotPanelsScope.ts"

interface BotPanelsProps extends Pick<BotPageHost, "botId" | "state" | "renderLocalSession"> {
  /** The bot's own thread. */
  readonly children: ReactNode
}

/** What people open beside a bot's own thread: its other threads, and apps that it has shown. */
export function BotPanels(props: BotPanelsProps) {
  return (
    <PanelDockProvider
      contributions={useBotPanelContributions()}
      {...useBotPanelsScope(props.botId)}
    >
      <BotLinkOpener>
        <WithHost {...props} />
      </BotLinkOpener>
    </PanelDockProvider>
  )
}

function WithHost({ botId, state, renderLocalSession, children }: BotPanelsProps) {
  const { openTab } = usePanelActions()
  const [apps] = useState(createOpenApps)
  const [results] = useState(createAppCallResults)
  const [ownWriting] = useState(() => new ThreadWriting())
  const openThread = useSivoStableCallback((threadId: string): boolean => {
    // The bot's own always stands there.
    if (threadId === state.orchestrator.id) return false
    const title = findThread(state, threadId)?.title ?? ""
    return openTab({ kind: BOT_PANEL_KIND.thread, instanceId: threadId, title })
  })
  const openApp = useSivoStableCallback((app: OpenApp) => {
    apps.put(app)
    openTab(toAppTab(app))
  })
  const shownThreadId = useShownThreadId()
  const openPanel = useOpenBotPanelTarget(openThread)
  const host = useMemo(
    (): BotPageHost => ({
      botId,
      state,
      apps,
      results,
      shownThreadId,
      openThread,
      openApp,
      openPanel,
      renderLocalSession,
      ownWriting
    }),
    [
      botId,
      state,
      apps,
      results,
      shownThreadId,
      openThread,
      openApp,
      openPanel,
      renderLocalSession,
      ownWriting
    ]
  )
  return (
    <BotPageHostContext value={host}>
      <BotHeader />
      <BotPanelShortcuts />
      <OpenAskedThread state={state} onOpen={openThread} />
      <OpenAskedDocument onOpen={(path) => openPanel({ kind: "document", path })} />
      <BrowserViewProvider onShow={() => openPanel({ kind: "agent", name: state.botName })}>
        <PanelLayout>{children}</PanelLayout>
      </BrowserViewProvider>
    </BotPageHostContext>
  )
}

function useShownThreadId(): string | null {
  return usePanelSnapshot(({ state, view }) => {
    const shown = listGroups(state.root).flatMap((group) => {
      const tab = state.tabs.get(group.activeTabId)
      return tab?.kind === BOT_PANEL_KIND.thread && isPanelGroupVisible(view, group.id)
        ? [{ tab, isActive: group.id === state.lastFocusedGroupId }]
        : []
    })
    return (shown.find(({ isActive }) => isActive) ?? shown[0])?.tab.instanceId ?? null
  })
}

/** A link can lead to one of the bot's documents, too. */
function OpenAskedDocument({ onOpen }: { readonly onOpen: (path: string) => void }) {
  const search: Readonly<Record<string, unknown>> = useSearch({ strict: false })
  const navigate = useNavigate()
  const asked = search[BOT_DOCUMENT_PARAM]
  const open = useEffectEvent(onOpen)
  useEffect(() => {
    if (typeof asked !== "string" || !isDocumentsPath(asked)) return
    open(asked)
    const { [BOT_DOCUMENT_PARAM]: _, ...rest } = search
    void navigate({ to: ".", search: rest, replace: true })
  }, [asked, search, navigate])
  return null
}

interface OpenAskedThreadProps {
  readonly state: BotStateView
  readonly onOpen: (threadId: string) => void
}

/** A link can lead to one of the bot's threads. The same link leads there again after its tab was closed. */
function OpenAskedThread({ state, onOpen }: OpenAskedThreadProps) {
  const search: Readonly<Record<string, unknown>> = useSearch({ strict: false })
  const navigate = useNavigate()
  const asked = findThread(state, search[BOT_THREAD_PARAM])?.id ?? null
  useEffect(() => {
    if (asked === null) return
    onOpen(asked)
    const { [BOT_THREAD_PARAM]: _, ...rest } = search
    void navigate({ to: ".", search: rest, replace: true })
  }, [asked, onOpen, search, navigate])
  return null
}
