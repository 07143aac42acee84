import { useMemo } from "react"
import { z } from "zod"
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import { IconCalendarClock, SivoDocumentIcon } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useFollowDocument } from "../../../bots/documents/index.ts"
import {
  activeChonkState,
  KivetAvatar,
  liveChonkOf,
  useKivetAvatarLook,
  useKivetAvatarSeed,
  useNow
} from "../../../bots/faces/index.ts"
import {
  PANEL_NEW_TAB_KIND,
  usePanelActions,
  usePanelSnapshot,
  type PanelContribution
} from "../../../panels/dock/index.ts"
import { BotScreens } from "../browser/BotScreens.tsx"
import { BotDocumentsView } from "../documents/BotDocumentsView.tsx"
import { useBotPageHost } from "../page/BotPageHost.ts"
import { BotAgentTab } from "./BotAgentTab.tsx"
import { BotInstructionsTab } from "./BotInstructionsTab.tsx"
import { BotNewTab, placeIcons } from "./BotNewTab.tsx"
import { BotRoutinesTab, BotRoutineTab } from "./BotRoutinesTab.tsx"
import { BOT_PANEL_KIND, toTabInput, type BotPanelTarget } from "./panelTargets.ts"
import { WidenPanelForDocument } from "./WidenPanelForDocument.tsx"

const documentInputSchema = z.object({ path: z.string().refine(isDocumentsPath) })

/** What a bot has, each in a tab beside its thread. */
export function useSidePanels(): readonly PanelContribution[] {
  const t = useTranslations("Bots.panels")
  return useMemo(() => {
    const shared = { preferredEdge: "right", restoreOn: "reload" } as const
    const place = (name: "documents" | "routines" | "instructions") => ({
      ...shared,
      kind: BOT_PANEL_KIND[name],
      label: t(`places.${name}`),
      icon: placeIcons[name],
      createTab: () => ({ instanceId: name, title: t(`places.${name}`) }),
      renderTabTitle: () => t(`places.${name}`)
    })
    return [
      {
        kind: PANEL_NEW_TAB_KIND,
        label: "",
        icon: null,
        preferredEdge: "right",
        restoreOn: "never",
        ephemeral: true,
        renderTabTitle: () => t("open"),
        render: ({ tabId }) => <NewTabPanel tabId={tabId} />
      },
      {
        ...shared,
        kind: BOT_PANEL_KIND.agent,
        label: t("agent"),
        icon: <BotAgentTabIcon />,
        createTab: () => toTabInput({ kind: "agent", name: t("agent") }),
        renderTabTitle: () => <AgentTabTitle />,
        renderTabIcon: () => <BotAgentTabIcon />,
        render: ({ visible }) => <AgentTabPanel isVisible={visible} />
      },
      { ...place("documents"), render: () => <DocumentsTabPanel /> },
      { ...place("routines"), render: () => <RoutinesTabPanel /> },
      { ...place("instructions"), render: () => <BotInstructionsTab /> },
      {
        ...shared,
        kind: BOT_PANEL_KIND.document,
        label: t("document"),
        icon: <SivoDocumentIcon name="" />,
        acceptsInput: (input) => documentInputSchema.safeParse(input).success,
        renderTabTitle: ({ tabId }) => <DocumentTitle tabId={tabId} />,
        renderTabIcon: ({ tabId }) => <BotDocumentTabIcon tabId={tabId} />,
        render({ tabId, input }) {
          const opened = documentInputSchema.safeParse(input).data
          return opened && <DocumentPanel tabId={tabId} path={opened.path} />
        }
      },
      {
        ...shared,
        kind: BOT_PANEL_KIND.routine,
        label: t("routine"),
        icon: <IconCalendarClock size={16} />,
        render: ({ instanceId }) => <RoutinePanel shownKey={instanceId} />
      }
    ]
  }, [t])
}

/** Closes once it has opened something. */
function NewTabPanel({ tabId }: { readonly tabId: string }) {
  const { openPanel } = useBotPageHost()
  const { closeTabAndWait } = usePanelActions()
  const close = (): void => void closeTabAndWait(tabId, { focus: true })
  const open = (target: BotPanelTarget): void => {
    if (openPanel(target)) close()
  }
  return <BotNewTab onOpen={open} onDismiss={close} />
}

function AgentTabPanel({ isVisible }: { readonly isVisible: boolean }) {
  const { openPanel } = useBotPageHost()
  return <BotAgentTab screens={<BotScreens isVisible={isVisible} />} onOpen={openPanel} />
}

function BotAgentTabIcon() {
  const { botId, state } = useBotPageHost()
  const now = useNow()
  return (
    <KivetAvatar
      botId={botId}
      name=""
      size="tab"
      seed={useKivetAvatarSeed(botId)}
      look={useKivetAvatarLook(botId)}
      state={activeChonkState(liveChonkOf(state, now), now)}
    />
  )
}

const AgentTabTitle = () => <bdi>{useBotPageHost().state.botName}</bdi>

const RoutinesTabPanel = () => <BotRoutinesTab onOpen={useBotPageHost().openPanel} />

function RoutinePanel({ shownKey }: { readonly shownKey: string }) {
  const { botId, state, openPanel } = useBotPageHost()
  return <BotRoutineTab botId={botId} state={state} shownKey={shownKey} onOpen={openPanel} />
}

function DocumentsTabPanel() {
  const { botId, state, openPanel } = useBotPageHost()
  return (
    <BotDocumentsView
      botId={botId}
      change={state.documentsChange ?? null}
      openPath={null}
      onBack={null}
      onOpenDocument={(path) => openPanel({ kind: "document", path })}
    />
  )
}

interface DocumentPanelProps {
  readonly tabId: string
  readonly path: string
}

function DocumentPanel({ tabId, path }: DocumentPanelProps) {
  const { botId, state, openPanel } = useBotPageHost()
  const { updateTab, closeTab } = usePanelActions()
  // Its document has another name: the tab goes along, with all that was typed.
  useFollowDocument(path, (moved) => {
    const tab = toTabInput({ kind: "document", path: moved })
    if (!tab) return
    const { instanceId, title, input } = tab
    // A tab that has waited for a document of that name shows it from now on.
    if (!updateTab(tabId, { instanceId, title, input })) closeTab(tabId)
  })
  return (
    <>
      <WidenPanelForDocument tabId={tabId} />
      <BotDocumentsView
        key={path}
        botId={botId}
        change={state.documentsChange ?? null}
        openPath={path}
        onBack={() => openPanel({ kind: "place", place: "documents" })}
        onOpenDocument={(other) => openPanel({ kind: "document", path: other })}
      />
    </>
  )
}

const useTabTitle = (tabId: string): string =>
  usePanelSnapshot(({ state }) => state.tabs.get(tabId)?.title ?? "")

const DocumentTitle = ({ tabId }: { readonly tabId: string }) => <bdi>{useTabTitle(tabId)}</bdi>

const BotDocumentTabIcon = ({ tabId }: { readonly tabId: string }) => (
  <SivoDocumentIcon name={useTabTitle(tabId)} />
)
