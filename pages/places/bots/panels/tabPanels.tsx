/*
 * Connects the tabs beside a bot's thread with the page around them. The panels take openPanel
 * from the page's host and hand it to their views as the way to open something else. Names travel
 * the other way: a view that learns its title reports it through useRenameTab, which writes it
 * into the dock's tab.
 */
import { useEffect, useEffectEvent } from "react"
import {
  KivetAvatar,
  KivetNameSkeleton,
  useKivetAvatarLook,
  useKivetAvatarSeed,
  useKivetName
} from "../../../bots/faces/index.ts"
import { usePanelActions } from "../../../panels/dock/index.ts"
import { BotDocumentsView } from "../documents/BotDocumentsView.tsx"
import { useAnyBotPageHost, useBotPageHost, useTabBot } from "../page/BotPageHost.ts"
import { useBotFace } from "../page/useBotFace.ts"
import { BotAgentTab } from "./BotAgentTab.tsx"
import { BotNewTab } from "./BotNewTab.tsx"
import { BotRoutinesTab } from "./BotRoutinesTab.tsx"
import { BotRoutineTab } from "./BotRoutineTab.tsx"
import type { BotPanelTarget } from "./panelTargets.ts"
import { TabOnceReady } from "./TabOnceReady.tsx"

interface TabProps {
  readonly tabId: string
}

/** Closes once it has opened something. */
export function NewTabPanel({ tabId }: TabProps) {
  const { openPanel } = useAnyBotPageHost()
  const { closeTabAndWait } = usePanelActions()
  // Serves both ways out: dismissal, and something having been opened.
  const close = (): void => void closeTabAndWait(tabId, { focus: true })
  const open = (target: BotPanelTarget): void => {
    // Opens first and closes afterwards. When openPanel answers that nothing was opened, this tab
    // stays, and its user can choose something else.
    if (openPanel(target)) close()
  }
  return <BotNewTab onOpen={open} onDismiss={close} />
}

export function AgentTabPanel({ isVisible }: { readonly isVisible: boolean }) {
  const { openPanel, shownThreadId } = useAnyBotPageHost()
  return <BotAgentTab isVisible={isVisible} selectedThreadId={shownThreadId} onOpen={openPanel} />
}

/** Lists of tabs say of this one what it is called, also later. */
function useRenameTab(tabId: string): (title: string) => void {
  const { updateTab } = usePanelActions()
  // A new function on each call of the hook, so an effect that depended on it would run again
  // after each render.
  return (title) => void updateTab(tabId, { title })
}

export const AgentTabTitle = ({ tabId }: TabProps) => (
  <BotAgentTabTitle onTitle={useRenameTab(tabId)} />
)

interface BotAgentTabTitleProps {
  readonly onTitle: (title: string) => void
}

function BotAgentTabTitle({ onTitle }: BotAgentTabTitleProps) {
  const name = useAgentTabName()
  // Calls the latest onTitle without making it a dependency. As a dependency, it would update the
  // tab after each render, and not just when the name changes.
  const tell = useEffectEvent(onTitle)
  useEffect(() => {
    // As long as the name is null, the tab keeps the title it was created with, while the skeleton
    // stands in its place on screen.
    if (name !== null) tell(name)
  }, [name])
  return name === null ? <KivetNameSkeleton /> : <bdi>{name}</bdi>
}

const useAgentTabName = (): string | null => useKivetName(useTabBot())

export function BotAgentTabIcon() {
  const { botId } = useAnyBotPageHost()
  return (
    <KivetAvatar
      botId={botId}
      name=""
      size="tab"
      seed={useKivetAvatarSeed(botId)}
      look={useKivetAvatarLook(botId)}
      state={useBotFace()}
    />
  )
}

export const RoutinesTabPanel = () => <BotRoutinesTab onOpen={useAnyBotPageHost().openPanel} />

interface RoutineTabPanelProps extends TabProps {
  /**
   * The tab's instanceId, such as "schedule:7", as the function of the same name in
   * panelTargets.ts builds it from kind and id.
   */
  readonly routineKey: string
}

export const RoutineTabPanel = ({ tabId, routineKey }: RoutineTabPanelProps) => (
  <BotRoutineTab
    routineKey={routineKey}
    onOpen={useAnyBotPageHost().openPanel}
    onTitle={useRenameTab(tabId)}
  />
)

export const DocumentsTabPanel = () => <BotDocumentsTab onOpen={useAnyBotPageHost().openPanel} />

interface BotDocumentsTabProps {
  readonly onOpen: (target: BotPanelTarget) => void
}

/**
 * The host is read in a child of its own, because useBotPageHost must not run before TabOnceReady
 * renders what is inside it.
 */
const BotDocumentsTab = (props: BotDocumentsTabProps) => (
  <TabOnceReady shape="list">
    <ReadyDocumentsTab {...props} />
  </TabOnceReady>
)

/**
 * Shows the list alone: no path is open and there is nothing to go back to. A chosen document goes
 * to onOpen, and so gets a tab of its own instead of replacing the list.
 */
function ReadyDocumentsTab({ onOpen }: BotDocumentsTabProps) {
  const { botId, state } = useBotPageHost()
  return (
    <BotDocumentsView
      botId={botId}
      change={state.documentsChange ?? null}
      openPath={null}
      onBack={null}
      onOpenDocument={(path) => onOpen({ kind: "document", path })}
    />
  )
}
