/*
 * Adds threads and apps to the side panels of a bot, as one list for the dock. Each kind tells how
 * its tab is titled, drawn and restored, and its content waits in TabOnceReady until the bot can
 * be used. WaitingPanels takes the same list and replaces what it draws, so a kind added here also
 * shows up there.
 */
import { useMemo } from "react"
import { IconApplications, IconMsg } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { OnceSeen, type PanelContribution } from "../../../panels/dock/index.ts"
import { BOT_PANEL_KIND } from "../panels/panelTargets.ts"
import { TabOnceReady } from "../panels/TabOnceReady.tsx"
import { useSidePanels } from "../panels/useSidePanels.tsx"
import { AppTab, readAppTabInput } from "./AppTab.tsx"
import { ThreadTab, ThreadTabTitle } from "./ThreadTab.tsx"

/** All that can stand beside a bot's own thread. */
export function useBotPanelContributions(): readonly PanelContribution[] {
  const t = useTranslations("Bots.page")
  const panels = useSidePanels()
  // Keeps the list the same between renders until the texts or the side panels change.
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
        // For this kind the instance is the thread's id or handle, for an app it is the id of a
        // call.
        render: ({ instanceId, visible }) => (
          <OnceSeen isSeen={visible}>
            <TabOnceReady shape="detail">
              <ThreadTab threadId={instanceId} />
            </TabOnceReady>
          </OnceSeen>
        )
      },
      {
        kind: BOT_PANEL_KIND.app,
        label: t("app"),
        icon: <IconApplications size={16} />,
        preferredEdge: "right",
        restoreOn: "reload",
        // Input that can't be read is turned down here, and `render` reads it again, drawing
        // nothing where that gives null.
        acceptsInput: (input) => readAppTabInput(input) !== null,
        render({ tabId, instanceId, input, visible }) {
          const place = readAppTabInput(input)
          return (
            place && (
              <OnceSeen isSeen={visible}>
                <TabOnceReady shape="detail">
                  <AppTab tabId={tabId} callId={instanceId} place={place} />
                </TabOnceReady>
              </OnceSeen>
            )
          )
        }
      }
    ],
    [t, panels]
  )
}
