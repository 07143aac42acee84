/*
 * Draws a tab's icon and title, with a loader in place of the icon while the tab loads or has
 * agent activity.
 */
import { SivoLoader } from "../../../base/design-system/index.ts"
import { usePanelContext, usePanelSnapshot } from "../dock/PanelContext.ts"
import { getPanelTabTitle } from "../dock/PanelContribution.ts"

/** What a tab says of itself in its strip and while it is dragged. */
export function PanelTabLabel({ tabId }: { readonly tabId: string }) {
  const { registry } = usePanelContext()
  const tab = usePanelSnapshot(({ state }) => state.tabs.get(tabId))
  // The id may outlive its tab, which then has no label.
  if (!tab) return null
  const contribution = registry.get(tab.kind)
  // A kind without a contribution, or one whose `renderTabTitle` gives null or undefined, falls
  // back to the general title.
  const title = contribution?.renderTabTitle?.({ tabId }) ?? getPanelTabTitle(tab, registry)
  return (
    <>
      {tab.isLoading || tab.agentActivity ? (
        <SivoLoader size="xs" variant="currentColor" aria-hidden />
      ) : tab.iconUrl ? (
        <img src={tab.iconUrl} alt="" className="size-4 shrink-0 rounded-[3px]" />
      ) : (
        contribution?.renderTabIcon?.({ tabId })
      )}
      <bdi className="truncate">{title}</bdi>
    </>
  )
}
