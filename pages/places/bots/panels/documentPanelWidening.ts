import { NEW_PANEL_SIZE, type PanelState } from "../../../panels/dock/index.ts"

type LayoutNode = PanelState["root"]

/** Shares of the width that the panels have beside the thread. */
export const BOT_PANEL_FIRST_OPEN_SIZE = NEW_PANEL_SIZE.right
const UNTOUCHED_TOLERANCE = 0.02
export const BOT_DOCUMENT_PANEL_SIZE = 0.52

/** A panel that nobody has resized gets the width for reading. Null for every other one. */
export function documentPanelWidening(
  node: LayoutNode,
  tabId: string
): { readonly splitId: string; readonly ratio: number } | null {
  if (node.kind !== "split") return null
  const { id, direction, ratio, first, second } = node
  const isBesideThread =
    direction === "horizontal" &&
    first.kind === "primary" &&
    second.kind === "group" &&
    second.tabIds.includes(tabId)
  if (!isBesideThread) {
    return documentPanelWidening(first, tabId) ?? documentPanelWidening(second, tabId)
  }
  const isUntouched = Math.abs(1 - ratio - BOT_PANEL_FIRST_OPEN_SIZE) <= UNTOUCHED_TOLERANCE
  return isUntouched ? { splitId: id, ratio: 1 - BOT_DOCUMENT_PANEL_SIZE } : null
}
