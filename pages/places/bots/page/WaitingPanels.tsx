import { useMemo, type ReactNode } from "react"
import { SivoSkeleton } from "../../../base/design-system/index.ts"
import {
  PanelDockProvider,
  PanelLayout,
  usePanelSnapshot,
  type PanelContribution
} from "../../../panels/dock/index.ts"
import { BOT_PANEL_KIND } from "../panels/panelTargets.ts"
import { TabSkeleton, type TabShape } from "../panels/TabSkeleton.tsx"
import { useBotPanelContributions } from "./useBotPanelContributions.tsx"
import { useBotPanelsScope } from "./useBotPanelsScope.ts"

const shapes: Readonly<Record<string, TabShape>> = {
  [BOT_PANEL_KIND.agent]: "agent",
  [BOT_PANEL_KIND.documents]: "list",
  [BOT_PANEL_KIND.routines]: "list"
}

interface WaitingPanelsProps {
  readonly botId: string
  /** In the place of the bot's own thread. */
  readonly children: ReactNode
}

/** The tabs that its user has left beside a bot, until it is there. Nothing moves when it comes. */
export function WaitingPanels({ botId, children }: WaitingPanelsProps) {
  const known = useBotPanelContributions()
  const contributions = useMemo(
    () =>
      known.map((panel): PanelContribution => ({
        ...panel,
        icon: null,
        renderTabTitle: ({ tabId }) => <KeptTitle tabId={tabId} otherwise={panel.label} />,
        // Only a kind that draws its own tab icon gets a skeleton in its place.
        renderTabIcon: () => panel.renderTabIcon && <SivoSkeleton className="size-4 shrink-0" />,
        // Kinds that `shapes` leaves out, such as threads and apps, take "detail", the shape they
        // also wait in later.
        render: () => <TabSkeleton shape={shapes[panel.kind] ?? "detail"} />
      })),
    [known]
  )
  return (
    <PanelDockProvider contributions={contributions} {...useBotPanelsScope(botId)}>
      <PanelLayout>{children}</PanelLayout>
    </PanelDockProvider>
  )
}

interface KeptTitleProps {
  readonly tabId: string
  readonly otherwise: ReactNode
}

function KeptTitle({ tabId, otherwise }: KeptTitleProps) {
  const title = usePanelSnapshot(({ state }) => state.tabs.get(tabId)?.title ?? "")
  return <bdi>{title === "" ? otherwise : title}</bdi>
}
