/*
 * Builds the contribution through which a dock shows its new-tab page, passing the id of the tab
 * on to the page.
 */
import { IconPlus } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PANEL_NEW_TAB_KIND } from "../dock/newTab.ts"
import type { PanelContribution } from "../dock/PanelContribution.ts"
import { PanelNewTab } from "./PanelNewTab.tsx"

/** Gives a dock its new-tab page. */
export function createPanelNewTabContribution(): PanelContribution {
  return {
    kind: PANEL_NEW_TAB_KIND,
    label: "",
    // The title is a component because translations come from a hook, which cannot run in this
    // plain function; the label stays empty.
    renderTabTitle: () => <PanelNewTabTitle />,
    icon: <IconPlus size={16} />,
    preferredEdge: "right",
    restoreOn: "never",
    ephemeral: true,
    render: ({ tabId }) => <PanelNewTab tabId={tabId} />
  }
}

function PanelNewTabTitle() {
  return useTranslations("Panels")("new_tab")
}
