/*
 * Draws one tab as a button that can be dragged and is also a drop target. The outer component
 * deals with dnd-kit and renders again as a drag goes on; the inner one is memoized, reads the
 * tab's state by id and draws it. This works only while the outer one passes props that stay the
 * same, such as a stable ref.
 */
import { useDraggable, useDroppable, type DraggableSyntheticListeners } from "@dnd-kit/core"
import { memo, useCallback, useMemo, type Ref } from "react"
import { cn } from "../../../base/design-system/index.ts"
import { usePanelSnapshot } from "../dock/PanelContext.ts"
import { usePanelInternalActions } from "../dock/panelHooks.ts"
import type { PanelDndData } from "../drag/PanelDndData.ts"
import { panelContentId } from "./panelContentId.ts"
import { PanelTabLabel } from "./PanelTabLabel.tsx"

export interface PanelTabButtonProps {
  readonly tabId: string
  readonly groupId: string
  /**
   * The tab's place in its group, carried along in the drag data.
   */
  readonly index: number
  readonly isActive: boolean
  /** On which side a dragged tab would go in. */
  readonly insertion: "before" | "after" | null
}

/** A tab that can be dragged, and over which others can be. */
export function PanelTabButton({ index, ...tab }: PanelTabButtonProps) {
  // `index` is split off, so a tab that only shifts its place changes its drag data but not the
  // props of the memoized button.
  const { tabId, groupId } = tab
  const data = useMemo(
    (): PanelDndData => ({ type: "tab", tabId, groupId, index }),
    [tabId, groupId, index]
  )
  // The `attributes` that dnd-kit offers are left aside, since the button sets its own role and
  // `tabIndex` as a tab.
  const { setNodeRef: setDraggable, listeners, isDragging } = useDraggable({ id: tabId, data })
  const { setNodeRef: setDroppable } = useDroppable({ id: `tab ${tabId}`, data })
  // One element has to be known to both hooks. A new function on each render would make React
  // detach and attach the ref again, and would defeat the memo.
  const ref = useCallback(
    (element: HTMLElement | null) => {
      setDraggable(element)
      setDroppable(element)
    },
    [setDraggable, setDroppable]
  )
  // Apart, since all tabs hear of each area that the pointer enters.
  return <TabButton {...tab} ref={ref} listeners={listeners} isDragging={isDragging} />
}

interface TabButtonProps extends Omit<PanelTabButtonProps, "index" | "groupId"> {
  readonly ref: Ref<HTMLButtonElement>
  readonly listeners: DraggableSyntheticListeners
  readonly isDragging: boolean
}

const TabButton = memo(function TabButton({
  ref,
  tabId,
  isActive,
  insertion,
  listeners,
  isDragging
}: TabButtonProps) {
  const isClosing = usePanelSnapshot(({ closingTabIds }) => closingTabIds.has(tabId))
  // Agent activity goes before the title. If the result is empty, the button gets no `title`
  // attribute at all.
  const hint = usePanelSnapshot(({ state }) => {
    const tab = state.tabs.get(tabId)
    return tab?.agentActivity ?? tab?.title
  })
  // A missing tab and an unset flag both count as false. The dot is also held back while the tab
  // is active.
  const isNews = usePanelSnapshot(({ state }) => state.tabs.get(tabId)?.openedInBackground === true)
  const { focusTab, closeTabFromUser } = usePanelInternalActions()
  // Only the active tab can be reached with the Tab key; the strip's arrow keys lead to the
  // others. The strip finds a button by its `data-panel-tab-id`.
  return (
    <button
      ref={ref}
      type="button"
      role="tab"
      data-panel-tab-id={tabId}
      data-insertion={insertion ?? undefined}
      aria-selected={isActive}
      aria-controls={panelContentId(tabId)}
      tabIndex={isActive ? 0 : -1}
      title={hint || undefined}
      onClick={() => focusTab(tabId)}
      onAuxClick={({ button }) => {
        // `auxclick` comes for the right button too; 1 is the middle one.
        if (button === 1) void closeTabFromUser(tabId)
      }}
      {...listeners}
      className={cn(
        "relative flex h-9 max-w-50 shrink-0 items-center gap-1.5 text-ui-sm font-medium select-none",
        "text-muted transition-colors hover:text-default aria-selected:text-default",
        "after:absolute after:inset-x-0 after:bottom-0 after:h-0.5 aria-selected:after:bg-(--text-brand)",
        "before:absolute before:inset-y-2 before:w-0.5 before:rounded-full",
        "data-insertion:before:bg-(--text-brand) data-[insertion=after]:before:-end-2.25 data-[insertion=before]:before:-start-2.25",
        (isDragging || isClosing) && "opacity-45"
      )}
    >
      <PanelTabLabel tabId={tabId} />
      {isNews && !isActive && <span className="size-1.75 shrink-0 rounded-full bg-ribbon" />}
    </button>
  )
})
