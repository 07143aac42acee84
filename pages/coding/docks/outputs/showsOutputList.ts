import {
  isPanelGroupVisible,
  listGroups,
  PANEL_NEW_TAB_KIND,
  type PanelState,
  type PanelView
} from "../../../panels/dock/index.ts"
import { OUTPUT_PANEL_KIND } from "./outputPanelKinds.ts"

/** Whether a list of outputs can be seen in the dock now. */
export const showsOutputList = ({ root, tabs }: PanelState, view: PanelView): boolean =>
  listGroups(root).some(({ id, activeTabId }) => {
    const kind = tabs.get(activeTabId)?.kind
    return (
      (kind === PANEL_NEW_TAB_KIND || kind === OUTPUT_PANEL_KIND) && isPanelGroupVisible(view, id)
    )
  })
