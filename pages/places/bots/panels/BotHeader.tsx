/*
 * Draws the header of a bot's page and holds the one action behind its button and its shortcut:
 * useToggleBotPanels. BotPanelsToggle calls it on a click, and BotPanelShortcuts, which is mounted
 * apart from the header, on a key. With the sidebar closed, the header also shows an inbox button
 * if something waits elsewhere. On the first visit it may open the agent panel by itself.
 */
import { appCommands } from "#shared/desktop/keybindings/index.ts"
import {
  IconSidebarRight,
  SivoButton,
  SivoButtonTooltip,
  useSivoSidebar
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SivoKeybindingLabel, useSivoHandleKeybinding } from "../../../base/keybindings/index.ts"
import {
  KivetsInboxButtonWithLocalAsks,
  OskaInboxButton,
  useOthersWaiting
} from "../../../bots/asks/index.ts"
import {
  isSidePanelBesideMainColumn,
  useOpenAgentPanelOnFirstVisit
} from "../../../bots/procedures/index.ts"
import {
  PanelDock,
  usePanelActions,
  usePanelSnapshot,
  usePanelVisibility
} from "../../../panels/dock/index.ts"
import { useWaitingLocalAsks } from "../../../parts/inbox/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useOptionalCodeTRPC } from "../../../service/code-procedures/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { AgentProfile } from "../profile/AgentProfile.tsx"

/** The bot's name, and the way to what stands beside its thread. */
export function BotHeader() {
  const { botId, state, openPanel } = useBotPageHost()
  const { id: userId } = useAuthenticatedSession().session.user
  // Where there is no sidebar around the page, it counts as closed, and the inbox can show.
  const isSidebarOpen = useSivoSidebar({ required: false })?.open ?? false
  useOpenAgentPanelOnFirstVisit({
    userId,
    botId,
    // A function, so that the hook can measure the room when it needs to know and not at each
    // render.
    hasRoomBesideThread: () => isSidePanelBesideMainColumn(isSidebarOpen),
    onFirstVisit: () => void openPanel({ kind: "agent", name: state.botName })
  })
  return (
    <PageHeader>
      <AgentProfile />
      <div className="ms-auto flex shrink-0 items-center gap-1">
        {!isSidebarOpen && <InboxOfOthers botId={botId} />}
        <PanelDock />
        <BotPanelsToggle />
      </div>
    </PageHeader>
  )
}

interface InboxOfOthersProps {
  readonly botId: string
}

/** Without the sidebar nothing else tells that other bots wait, or agents on this machine. */
const InboxOfOthers = (props: InboxOfOthersProps) =>
  useOptionalCodeTRPC() ? <InboxOfBotsAndSessions {...props} /> : <InboxOfBots {...props} />

/**
 * The comparison gives false, which draws nothing. A bare count of 0 would be written out.
 */
const InboxOfBots = ({ botId }: InboxOfOthersProps) =>
  useOthersWaiting(botId).elsewhere > 0 && <OskaInboxButton />

/**
 * A component of its own because hooks can't be called conditionally: useWaitingLocalAsks runs
 * only where the code procedures are there. Asks not loaded yet count as none, so no bots and two
 * local asks show the button, and no bots with an unknown number do not.
 */
function InboxOfBotsAndSessions({ botId }: InboxOfOthersProps) {
  const { elsewhere } = useOthersWaiting(botId)
  const { open } = useWaitingLocalAsks()
  return elsewhere + (open?.length ?? 0) > 0 && <KivetsInboxButtonWithLocalAsks />
}

/** Shows and hides the panels. Where there are none, the overview opens. */
function useToggleBotPanels(): () => void {
  const { state, openPanel } = useBotPageHost()
  const { togglePanels } = usePanelActions()
  // A root of kind "primary" means that the bot's own thread stands alone. Toggling would then
  // have nothing to show, so the overview is opened.
  const hasPanels = usePanelSnapshot((snapshot) => snapshot.state.root.kind !== "primary")
  return () => {
    if (hasPanels) togglePanels()
    else openPanel({ kind: "agent", name: state.botName })
  }
}

function BotPanelsToggle() {
  const t = useTranslations("Bots.panels")
  const toggle = useToggleBotPanels()
  // Both the label and the pressed state follow this, so they change however the panels were
  // hidden or shown.
  const isShown = usePanelVisibility() === "visible"
  const label = t(isShown ? "hide" : "show")
  return (
    <SivoButton
      variant="ghost"
      mode="icon-only"
      icon={IconSidebarRight}
      aria-label={label}
      aria-pressed={isShown}
      onClick={toggle}
    >
      <SivoButtonTooltip>
        {label} <SivoKeybindingLabel keybinding={appCommands.terminal} />
      </SivoButtonTooltip>
    </SivoButton>
  )
}

/**
 * Draws nothing and only binds the key that the button's tooltip names. If the key changes, it has
 * to change in both places.
 */
export function BotPanelShortcuts() {
  const toggle = useToggleBotPanels()
  useSivoHandleKeybinding({ keybinding: appCommands.terminal, enabled: true, handler: toggle })
  return null
}
