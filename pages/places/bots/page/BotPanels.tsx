import { useNavigate, useSearch } from "@tanstack/react-router"
import { useEffect, useEffectEvent, useMemo, useState, type ReactNode } from "react"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import {
  IconApplications,
  IconMsg,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { createAppCallResults, createOpenApps, type OpenApp } from "../../../bots/thread/index.ts"
import {
  isPanelGroupVisible,
  listGroups,
  OnceSeen,
  PanelDockProvider,
  PanelLayout,
  usePanelActions,
  usePanelSnapshot,
  type PanelContribution
} from "../../../panels/dock/index.ts"
import { BotLinkOpener } from "../../../parts/links/index.ts"
import { useAccountId, useAuthenticatedSession } from "../../../service/account/index.ts"
import { BOT_DOCUMENT_PARAM, BOT_THREAD_PARAM } from "../../../service/navigation/index.ts"
import { BotHeader, BotPanelShortcuts } from "../panels/BotHeader.tsx"
import {
  BOT_PANEL_KIND,
  routineKey,
  toTabInput,
  type BotPanelTarget
} from "../panels/panelTargets.ts"
import { useRememberPanelItem } from "../panels/recentItems.ts"
import { useSidePanels } from "../panels/useSidePanels.tsx"
import { AppTab, readAppTabInput, toAppTab } from "./AppTab.tsx"
import { BotPageHostContext, type BotPageHost } from "./BotPageHost.ts"
import { findThread } from "./findThread.ts"
import { ThreadTab, ThreadTabTitle } from "./ThreadTab.tsx"

interface BotPanelsProps extends Pick<BotPageHost, "botId" | "state" | "renderLocalSession"> {
  /** The bot's own thread. */
  readonly children: ReactNode
}

/** What people open beside a bot's own thread: its other threads, and apps that it has shown. */
export function BotPanels(props: BotPanelsProps) {
  const accountId = useAccountId()
  const { workspace } = useAuthenticatedSession().session
  // The chief has the same id in each workspace, and other threads.
  const scopeId = `${accountId} ${workspace.id} ${props.botId}`
  return (
    <PanelDockProvider
      contributions={useContributions()}
      scopeId={scopeId}
      storageKey={`bot panels ${scopeId}`}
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
  const openThread = useSivoStableCallback((threadId: string) => {
    // The bot's own always stands there.
    if (threadId === state.orchestrator.id) return
    const title = findThread(state, threadId)?.title ?? ""
    openTab({ kind: BOT_PANEL_KIND.thread, instanceId: threadId, title })
  })
  const openApp = useSivoStableCallback((app: OpenApp) => {
    apps.put(app)
    openTab(toAppTab(app))
  })
  const shownThreadId = useShownThreadId()
  const remember = useRememberPanelItem(botId)
  const openPanel = useSivoStableCallback((target: BotPanelTarget): boolean => {
    if (target.kind === "document") remember({ kind: "document", id: target.path })
    if (target.kind === "routine") remember({ kind: "routine", id: routineKey(target.routine) })
    if (target.kind === "thread") {
      remember({ kind: "thread", id: target.threadId })
      openThread(target.threadId)
      return target.threadId !== state.orchestrator.id
    }
    const tab = toTabInput(target)
    return tab !== null && openTab(tab)
  })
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
      renderLocalSession
    }),
    [botId, state, apps, results, shownThreadId, openThread, openApp, openPanel, renderLocalSession]
  )
  return (
    <BotPageHostContext value={host}>
      <BotHeader />
      <BotPanelShortcuts />
      <OpenAskedThread state={state} onOpen={openThread} />
      <OpenAskedDocument onOpen={(path) => openPanel({ kind: "document", path })} />
      <PanelLayout>{children}</PanelLayout>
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

function useContributions(): readonly PanelContribution[] {
  const t = useTranslations("Bots.page")
  const panels = useSidePanels()
  return useMemo(
    () => [
      ...panels,
      {
        kind: BOT_PANEL_KIND.thread,
        label: t("thread"),
        icon: <IconMsg size={16} />,
        preferredEdge: "right",
        restoreOn: "reload",
        renderTabTitle: ({ tabId }) => <ThreadTabTitle tabId={tabId} />,
        render: ({ instanceId, visible }) => (
          <OnceSeen isSeen={visible}>
            <ThreadTab threadId={instanceId} />
          </OnceSeen>
        )
      },
      {
        kind: BOT_PANEL_KIND.app,
        label: t("app"),
        icon: <IconApplications size={16} />,
        preferredEdge: "right",
        restoreOn: "reload",
        acceptsInput: (input) => readAppTabInput(input) !== null,
        render({ tabId, instanceId, input, visible }) {
          const place = readAppTabInput(input)
          return (
            place && (
              <OnceSeen isSeen={visible}>
                <AppTab tabId={tabId} callId={instanceId} place={place} />
              </OnceSeen>
            )
          )
        }
      }
    ],
    [t, panels]
  )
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
