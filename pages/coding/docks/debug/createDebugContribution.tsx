/*
 * Describes the debug panel to the dock: its button, its tab and how it is drawn. The panel's code
 * comes through a dynamic import, and the dock's `visible` reaches it by way of the boundary. The
 * badge depends on the error passed in, so a new description is needed when that changes.
 */
import { Activity } from "react"
import { createLateComponent, IconWindowBug } from "../../../base/design-system/index.ts"
import type { PanelContribution } from "../../../panels/dock/index.ts"

export const DEBUG_PANEL_KIND = "session-debug"

const CodeSessionDebugPanel = createLateComponent(
  async () => (await import("./CodeSessionDebugPanel.tsx")).CodeSessionDebugPanel
)

/**
 * While `isVisible` is false, `Activity` takes down the panel's effects but keeps its state, so a
 * raw state that was asked for is still there later.
 */
interface CodeSessionDebugPanelBoundaryProps {
  readonly projectId: string
  readonly isVisible: boolean
}

/** The panel hears each event of the session, but not while it is hidden. */
const CodeSessionDebugPanelBoundary = ({
  projectId,
  isVisible
}: CodeSessionDebugPanelBoundaryProps) => (
  <Activity mode={isVisible ? "visible" : "hidden"}>
    <CodeSessionDebugPanel projectId={projectId} />
  </Activity>
)

/** A look at the session's stream. Its button tells when that has failed. */
export function createDebugContribution(
  t: (key: "title" | "fields.subscription_error") => string,
  projectId: string,
  subscriptionError: Error | null
): PanelContribution {
  return {
    kind: DEBUG_PANEL_KIND,
    icon: <IconWindowBug size={16} />,
    label: t("title"),
    ...(subscriptionError && {
      badge: { kind: "failure", status: t("fields.subscription_error") }
    }),
    isPinnedAtFirst: false,
    preferredEdge: "right",
    restoreOn: "reload",
    createTab: () => ({ instanceId: DEBUG_PANEL_KIND, title: t("title") }),
    render: ({ visible }) => (
      <CodeSessionDebugPanelBoundary projectId={projectId} isVisible={visible} />
    )
  }
}
