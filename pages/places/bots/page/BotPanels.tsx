/*
 * Builds what surrounds a bot's own thread: the dock with its tabs, the header, and the host
 * object that threads and apps read from context. The host joins the page's stores with functions
 * that resolve a thread, app or panel and open its tab. Once the bot is ready, two components that
 * draw nothing watch the address for a thread or a document to open. Before that, a header with
 * the name or a skeleton takes the place of the real one.
 */
import { useEffect, useEffectEvent, useMemo, useRef, useState, type ReactNode } from "react"
import type { BotStateView } from "#shared/records/bots/BotState.ts"
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import { KivetNameSkeleton, TopBarTogglePlaceholder } from "../../../bots/faces/index.ts"
import {
  createAppCallResults,
  createOpenApps,
  ThreadWriting,
  type OpenApp
} from "../../../bots/thread/index.ts"
import { BrowserViewProvider } from "../../../panels/browser/index.ts"
import { PanelDockProvider, PanelLayout, usePanelActions } from "../../../panels/dock/index.ts"
import { BotLinkOpener } from "../../../parts/links/index.ts"
import {
  BOT_ASK_PARAM,
  BOT_DOCUMENT_PARAM,
  BOT_THREAD_PARAM,
  useAskedParam,
  type AskedParam
} from "../../../service/navigation/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"
import { BotHeader, BotPanelShortcuts } from "../panels/BotHeader.tsx"
import { BOT_PANEL_KIND } from "../panels/panelTargets.ts"
import { BotAgentTabIcon } from "../panels/tabPanels.tsx"
import { useOpenBotPanelTarget } from "../panels/useOpenBotPanelTarget.ts"
import { toAppTab } from "./AppTab.tsx"
import { BotPageHostContext, type BotPageHost } from "./BotPageHost.ts"
import { findThread } from "./findThread.ts"
import { BotTitle } from "./NotReadyFrame.tsx"
import { useActiveBotThreadId } from "./useActiveBotThreadId.ts"
import { useBotPanelContributions } from "./useBotPanelContributions.tsx"
import { useBotPanelsScope } from "./useBotPanelsScope.ts"

interface BotPanelsProps extends Pick<BotPageHost, "botId" | "bot" | "renderLocalSession"> {
  /** Null as long as nobody knows it. */
  readonly name: string | null
  /** The bot's own thread. */
  readonly children: ReactNode
}

/**
 * What people open beside a bot's own thread: its other threads, and apps that it has shown. Tabs that were left there
 * stand in their places before the bot is ready.
 */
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

/**
 * Stands apart from BotPanels because the dock's actions have to be read below the dock's
 * provider.
 */
function WithHost({ botId, bot, name, renderLocalSession, children }: BotPanelsProps) {
  const { openTab, showPage } = usePanelActions()
  // The initializers run once for each mount, so all that stands on the page shares the same
  // stores. BotPage keys its tree by the bot's id, which gives another bot new ones.
  const [apps] = useState(createOpenApps)
  const [results] = useState(createAppCallResults)
  const [ownWriting] = useState(() => new ThreadWriting(showPage))
  const state = bot.kind === "ready" ? bot.state : null
  const openThread = useSivoStableCallback((reference: string): boolean => {
    // A reference that isn't found, as is the case for all of them before the bot is ready, is
    // taken for an id. It still gets a tab, with an empty title that the tab fills in once the
    // thread is known.
    const thread = state && findThread(state, reference)
    const threadId = thread?.id ?? reference
    // The bot's own always stands there.
    if (threadId === state?.orchestrator.id) return false
    // The tab goes by the thread's id and not by the reference: if a handle resolves to the thread
    // with id t7, the instance is t7, the same as when t7 itself is asked for.
    return openTab({
      kind: BOT_PANEL_KIND.thread,
      instanceId: threadId,
      title: thread?.title ?? ""
    })
  })
  const openApp = useSivoStableCallback((app: OpenApp) => {
    // Stored before the tab opens, so that the tab finds the app at once and needn't look for its
    // call in the thread.
    apps.put(app)
    openTab(toAppTab(app))
  })
  const shownThreadId = useActiveBotThreadId(bot)
  const openPanel = useOpenBotPanelTarget(openThread)
  // Memoized, because a new object renders each reader of the context again, even if nothing in it
  // has changed.
  const host = useMemo(
    (): BotPageHost => ({
      botId,
      bot,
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
      bot,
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
  // The layout stands outside of the choice between the headers, so the thread and the tabs stay
  // mounted when the bot becomes ready.
  return (
    <BotPageHostContext value={host}>
      {state ? (
        <>
          <BotHeader />
          <BotPanelShortcuts />
          <OpenAskedThread state={state} onOpen={openThread} />
          <OpenAskedDocument onOpen={(path) => openPanel({ kind: "document", path })} />
        </>
      ) : (
        <WaitingHeader name={name} />
      )}
      <BrowserViewProvider onShow={() => openPanel({ kind: "agent", name: name ?? "" })}>
        <PanelLayout>{children}</PanelLayout>
      </BrowserViewProvider>
    </BotPageHostContext>
  )
}

/** Everything stands where it will stand. */
const WaitingHeader = ({ name }: Pick<BotPanelsProps, "name">) => (
  <PageHeader>
    <div className="flex min-w-0 items-center gap-2 px-1.5 py-1">
      <BotAgentTabIcon />
      {name === null ? <KivetNameSkeleton /> : <BotTitle name={name} />}
    </div>
    <div className="ms-auto shrink-0">
      <TopBarTogglePlaceholder />
    </div>
  </PageHeader>
)

/** A link can lead to one of the bot's documents, too. */
function OpenAskedDocument({ onOpen }: { readonly onOpen: (path: string) => void }) {
  const asked = useAskedParam(BOT_DOCUMENT_PARAM)
  // The caller passes a new function at each render. As an effect event it can stay out of the
  // dependencies, so the document opens only when the asked parameter changes, not after each
  // render.
  const open = useEffectEvent(onOpen)
  useEffect(() => {
    // Values that aren't paths of documents are passed over in silence.
    if (asked && isDocumentsPath(asked.value)) open(asked.value)
  }, [asked])
  return null
}

interface OpenAskedThreadProps {
  readonly state: BotStateView
  readonly onOpen: (threadId: string) => void
}

/** A link can lead to one of the bot's threads, which may be about to begin. */
function OpenAskedThread({ state, onOpen }: OpenAskedThreadProps) {
  const asked = useAskedParam(BOT_THREAD_PARAM, BOT_ASK_PARAM)
  // Undefined as long as the state doesn't have the thread. The effect runs again when a later
  // state brings it, and opens it then.
  const threadId = findThread(state, asked?.value)?.id
  // Later on its handle may mean another thread, which nobody has asked for.
  const opened = useRef<AskedParam | null>(null)
  useEffect(() => {
    // Compares the asked object and not its text: the same one opens a thread once, even if its
    // handle later resolves to another id, while a new one can open the same thread again.
    if (!asked || threadId === undefined || opened.current === asked) return
    opened.current = asked
    onOpen(threadId)
  }, [asked, threadId, onOpen])
  return null
}
