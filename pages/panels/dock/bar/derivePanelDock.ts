import { listGroups } from "../layout/findInLayout.ts"
import type { PanelState } from "../layout/PanelState.ts"
import { isPanelGroupVisible, type PanelView } from "../layout/PanelView.ts"
import type { PanelDockMenu } from "./PanelDockMenu.ts"

/** How many buttons the dock bar has room for. */
export const PANEL_DOCK_SLOTS = 6

export type PanelDockEntry =
  | { readonly key: string; readonly type: "menu"; readonly menu: PanelDockMenu }
  | { readonly key: string; readonly type: "pin"; readonly kind: string }

export interface PanelDockSource {
  readonly state: PanelState
  readonly view: PanelView
  /** The pinned kinds, in order. */
  readonly pins: readonly string[]
  readonly menus: readonly PanelDockMenu[]
  readonly openMenuId?: string | null
}

/**
 * The buttons of the dock bar. Pins take their place first, but one is always left for menus; what is
 * open or urgent stays in any case.
 */
export function derivePanelDock({
  state,
  view,
  pins,
  menus,
  openMenuId = null
}: PanelDockSource): readonly PanelDockEntry[] {
  const shownPins = pins.filter((kind) => !hasVisibleTab(state, view, kind))
  const listed = menus.filter(({ presence }) => presence !== "none")
  const openMenu = listed.find(({ id }) => id === openMenuId)
  const candidates = listed.filter((menu) => menu.presence === "dock" && menu !== openMenu)
  const urgent = candidates.filter(keepsSlot)
  const capacity = Math.max(1, PANEL_DOCK_SLOTS - shownPins.length)
  const room = Math.max(0, capacity - urgent.length - (openMenu ? 1 : 0))
  const others = candidates.filter((menu) => !keepsSlot(menu)).slice(0, room)
  const kept = new Set([openMenu, ...urgent, ...others])
  return [
    ...listed
      .filter((menu) => kept.has(menu))
      .map((menu) => ({ key: `menu:${menu.id}`, type: "menu", menu }) as const),
    ...shownPins.map((kind) => ({ key: `pin:${kind}`, type: "pin", kind }) as const)
  ]
}

/** What failed or waits for the user must not drop out of sight. */
function keepsSlot({ badge }: PanelDockMenu): boolean {
  return badge?.kind === "failure" || badge?.kind === "waiting"
}

function hasVisibleTab({ root, tabs }: PanelState, view: PanelView, kind: string): boolean {
  return listGroups(root).some(
    (group) => isPanelGroupVisible(view, group.id) && tabs.get(group.activeTabId)?.kind === kind
  )
}
