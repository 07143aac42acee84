/*
 * Draws the dock as flat layers in one root element: the page's content, then strips, slots and
 * resize handles, then the content of the tabs, then the drop overlay. Each render turns the
 * layout tree and the view into boxes once, and the layers take their places from those same
 * boxes. Tab content is listed from the map of tabs and not from within its group, so a tab that
 * moves to another group gets a new style but keeps its element.
 */
import { useContext, type ReactNode } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { usePanelContext } from "../dock/PanelContext.ts"
import { usePanelState, usePanelView } from "../dock/panelHooks.ts"
import { DropOverlay } from "../drag/DropOverlay.tsx"
import { DraggedPanelTabContext, PanelDrag, PanelDragContext } from "../drag/PanelDrag.tsx"
import { groupsByTab, listGroups } from "../layout/findInLayout.ts"
import { PANEL_PRIMARY_NODE_ID } from "../layout/PanelLayoutNode.ts"
import { PanelCommands } from "../requests/PanelCommands.tsx"
import { KeptPanelFocus } from "./KeptPanelFocus.tsx"
import { PANEL_STRIP_PX, PanelGroupFrame, PaneSlot } from "./PanelGroupFrame.tsx"
import { PanelResizeHandle } from "./PanelResizeHandle.tsx"
import { PanelSlide } from "./PanelSlide.tsx"
import { PanelTabContent } from "./PanelTabContent.tsx"
import { PanelTabLabel } from "./PanelTabLabel.tsx"
import { boxStyle, placePanels, type PanelPlaces } from "./placePanels.ts"

export interface PanelLayoutProps {
  /** The page's own content, which the panels stand beside. */
  readonly children?: ReactNode
}

/** Draws the page's content and the panels around it. It fills its place. */
export function PanelLayout({ children }: PanelLayoutProps) {
  return (
    <PanelDrag renderTab={renderDraggedTab}>
      <Frame>{children}</Frame>
    </PanelDrag>
  )
}

function renderDraggedTab(tabId: string): ReactNode {
  return (
    <div className="flex h-7 w-fit max-w-50 translate-y-6 items-center gap-1.5 rounded-control bg-overlay px-2.5 text-ui-sm font-medium text-default shadow-menu ring-1 ring-darker">
      <PanelTabLabel tabId={tabId} />
    </div>
  )
}

/**
 * The layout layer and the tab contents have to stay direct children of the root: `readPanelFrame`
 * looks for them with `:scope >` and would miss them any deeper.
 */
function Frame({ children }: PanelLayoutProps) {
  const { rootRef } = usePanelContext()
  const state = usePanelState()
  const view = usePanelView()
  const places = placePanels(state.root, view)
  const groupOfTab = groupsByTab(state.root)
  // Undefined when the primary node is not placed, as while a group is maximized. Its content then
  // stays mounted but hidden, with the whole dock as its box, so the page keeps its state.
  const primary = places.panes.get(PANEL_PRIMARY_NODE_ID)
  const isDragging = useContext(DraggedPanelTabContext) !== null
  return (
    <div
      ref={rootRef}
      className={cn(
        "relative isolate size-full overflow-clip",
        // What a panel embeds would take the pointer's moves for itself.
        isDragging && "[&_iframe]:pointer-events-none"
      )}
    >
      <PanelCommands />
      <PanelSlide root={rootRef} state={state} view={view} />
      <KeptPanelFocus root={rootRef} on={places} />
      <div
        data-panel-primary=""
        tabIndex={-1}
        style={boxStyle(primary ?? { start: 0, top: 0, width: 1, height: 1 })}
        className={cn(
          "absolute flex flex-col outline-none",
          !primary && "invisible [content-visibility:hidden]"
        )}
      >
        {children}
      </div>
      <div data-panel-layout="" className="pointer-events-none absolute inset-0">
        {primary && (
          <PaneSlot
            nodeId={PANEL_PRIMARY_NODE_ID}
            allowCenter={false}
            className="absolute"
            style={boxStyle(primary)}
          />
        )}
        {listGroups(state.root).map((group) => {
          // A group that the view leaves out has no box and loses its frame, strip included. The
          // content of its tabs stays mounted further down.
          const box = places.panes.get(group.id)
          return (
            box && (
              <PanelGroupFrame
                key={group.id}
                group={group}
                box={box}
                isFocused={group.id === state.lastFocusedGroupId}
              />
            )
          )
        })}
        {places.splits.map(({ split, box }) => (
          <PanelResizeHandle key={split.id} split={split} box={box} />
        ))}
      </div>
      {[...state.tabs.keys()].map((tabId) => {
        // All tabs of a placed group get its box, not just the active one. With tabs a and b and a
        // active, both have the same size and only a is shown, so a switch to b needs no new size.
        const group = groupOfTab.get(tabId)
        const box = (group && places.panes.get(group.id)) ?? null
        return (
          <PanelTabContent
            key={tabId}
            tabId={tabId}
            box={box}
            isShown={box !== null && group?.activeTabId === tabId}
          />
        )
      })}
      <DropPlace places={places} />
    </div>
  )
}

/** Where the dragged tab would go, when that is a pane and not a strip. */
function DropPlace({ places }: { readonly places: PanelPlaces }) {
  const { target } = useContext(PanelDragContext)
  // A pane can be named as target and yet have no box in the current view; nothing is drawn then.
  const box = target?.kind === "pane" ? places.panes.get(target.nodeId) : undefined
  if (target?.kind !== "pane" || !box) return null
  // The primary pane has no strip, so its overlay covers the full box. Over a group the overlay
  // starts 36px lower and is 36px less high, which leaves the tabs in sight.
  const topPx = target.nodeId === PANEL_PRIMARY_NODE_ID ? 0 : PANEL_STRIP_PX
  return (
    <div style={boxStyle(box, topPx)} className="pointer-events-none absolute z-20">
      <DropOverlay zone={target.zone} />
    </div>
  )
}
