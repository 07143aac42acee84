/*
 * Tells the dock which tabs a bot's page offers, and how each is created, titled and drawn. The
 * kinds are those that toTabInput puts into a tab, so a target opened from a panel meets its entry
 * here by kind. A tab's input has no known type and is checked by a schema before a document is
 * drawn from it.
 */
import { useMemo } from "react"
import { z } from "zod"
import { isDocumentsPath } from "#shared/records/bots/documentPaths.ts"
import { IconCalendarClock, SivoDocumentIcon } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PANEL_NEW_TAB_KIND, type PanelContribution } from "../../../panels/dock/index.ts"
import { BotInstructionsTab } from "./BotInstructionsTab.tsx"
import { placeIcons } from "./BotNewTab.tsx"
import { DocumentPanel, DocumentTabIcon, DocumentTitle } from "./documentTab.tsx"
import { BOT_PANEL_KIND, toTabInput } from "./panelTargets.ts"
import { TabOnceReady } from "./TabOnceReady.tsx"
import {
  AgentTabPanel,
  AgentTabTitle,
  BotAgentTabIcon,
  DocumentsTabPanel,
  NewTabPanel,
  RoutinesTabPanel,
  RoutineTabPanel
} from "./tabPanels.tsx"

/**
 * A path that isDocumentsPath turns down is neither accepted as input nor drawn.
 */
const documentInputSchema = z.object({ path: z.string().refine(isDocumentsPath) })

/** What a bot has, each in a tab beside its thread. */
export function useSidePanels(): readonly PanelContribution[] {
  const t = useTranslations("Bots.panels")
  return useMemo(() => {
    // For all tabs but the one for opening something, which is never restored and has settings of
    // its own.
    const shared = { preferredEdge: "right", restoreOn: "reload" } as const
    // The name serves as key for kind, label and icon.
    const place = (name: "documents" | "routines" | "instructions") => ({
      ...shared,
      kind: BOT_PANEL_KIND[name],
      label: t(`places.${name}`),
      icon: placeIcons[name],
      // The same instanceId that toTabInput gives a place, so both ways of opening it mean the
      // same tab.
      createTab: () => ({ instanceId: name, title: t(`places.${name}`) }),
      // Translated here, because toTabInput leaves the title of a place empty.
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
        // The general word is only a first title; AgentTabTitle puts the bot's name in its place
        // once that is known.
        createTab: () => toTabInput({ kind: "agent", name: t("agent") }),
        renderTabTitle: ({ tabId }) => <AgentTabTitle tabId={tabId} />,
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
        // A document's tab can't do without its path, so input such as {} is turned down.
        acceptsInput: (input) => documentInputSchema.safeParse(input).success,
        renderTabTitle: ({ tabId }) => <DocumentTitle tabId={tabId} />,
        renderTabIcon: ({ tabId }) => <DocumentTabIcon tabId={tabId} />,
        render({ tabId, input, visible }) {
          // Checked once more, since this also gives the path its type. On failure data is
          // undefined, and nothing is drawn.
          const opened = documentInputSchema.safeParse(input).data
          return (
            opened && (
              <TabOnceReady shape="detail">
                <DocumentPanel tabId={tabId} path={opened.path} isVisible={visible} />
              </TabOnceReady>
            )
          )
        }
      },
      {
        ...shared,
        kind: BOT_PANEL_KIND.routine,
        label: t("routine"),
        icon: <IconCalendarClock size={16} />,
        // The instanceId is the routine's key already, so this tab needs no input.
        render: ({ tabId, instanceId }) => <RoutineTabPanel tabId={tabId} routineKey={instanceId} />
      }
    ]
  }, [t])
}
