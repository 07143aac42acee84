/*
 * Shows the tabs of one group in a row that scrolls sideways, lets the keyboard move between them,
 * and marks where a dragged tab would go in. One element is the drop target for the list and,
 * through the `viewport` ref, what the two scroll hooks work on. A key changes the active tab in
 * the store and moves the focus to its button; the changed active tab then makes the strip scroll
 * to it.
 */
import { useDroppable } from "@dnd-kit/core"
import { Direction } from "radix-ui"
import { useContext, useEffect, useLayoutEffect, useMemo, useRef, type KeyboardEvent } from "react"
import { findPlaceAfterKey } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { usePanelContext, usePanelSnapshot } from "../dock/PanelContext.ts"
import { usePanelInternalActions } from "../dock/panelHooks.ts"
import { tabListId, type PanelDndData } from "../drag/PanelDndData.ts"
import { PanelDragContext } from "../drag/PanelDrag.tsx"
import { getVisibleInsertionIndex } from "../drag/PanelDragTarget.ts"
import { canHoldTab, revealedScrollLeft, scrollTabsSideways } from "../drag/scrollTabs.ts"
import { listGroups } from "../layout/findInLayout.ts"
import type { PanelGroup } from "../layout/PanelLayoutNode.ts"
import { PanelTabButton } from "./PanelTabButton.tsx"

export function PanelTabStrip({ group }: { readonly group: PanelGroup }) {
  const t = useTranslations("Panels")
  const { store } = usePanelContext()
  const { closeTabFromUser } = usePanelInternalActions()
  const isRightToLeft = Direction.useDirection() === "rtl"
  const viewport = useRef<HTMLDivElement>(null)
  // Counts from 1, so the second of three groups gets 2. A single group gets 0, as there is
  // nothing to tell it apart from.
  const place = usePanelSnapshot(({ state }) => {
    const groups = listGroups(state.root)
    return groups.length > 1 ? groups.findIndex(({ id }) => id === group.id) + 1 : 0
  })
  // With three tabs, 1 marks the second tab with `before`. For 3 there is no tab to stand before,
  // so the last one is marked with `after`; no place between two tabs is marked twice.
  const insertionIndex = useInsertionIndex(group)
  const data = useMemo((): PanelDndData => ({ type: "tab-list", groupId: group.id }), [group.id])
  const { setNodeRef } = useDroppable({ id: tabListId(group.id), data })
  useRevealedTab(viewport, group.activeTabId)
  useSidewaysWheel(viewport)

  const goToTab = (event: KeyboardEvent<HTMLDivElement>): void => {
    const { tabIds, activeTabId } = group
    const place = findPlaceAfterKey(event.key, {
      from: tabIds.indexOf(activeTabId),
      count: tabIds.length,
      orientation: "horizontal",
      isRightToLeft,
      isRing: true
    })
    // Undefined when the key does not move between tabs.
    const next = place === null ? undefined : tabIds[place]
    const hasModifier = event.altKey || event.ctrlKey || event.metaKey || event.shiftKey
    // Has to come before `preventDefault`, so that other keys, and shortcuts with a modifier, keep
    // their effect.
    if (hasModifier || (next === undefined && event.key !== "Delete")) return
    event.preventDefault()
    // Only Delete gets here without a next tab, as the check above has turned the other keys away.
    if (next === undefined) void closeTabFromUser(activeTabId)
    else {
      store.focusTab(next)
      // The button is in the strip already and can take the focus from code even with a `tabIndex`
      // of -1, so there is no need to wait for the next render.
      findTabButton(event.currentTarget, next)?.focus()
    }
  }

  return (
    <div
      ref={(element) => {
        // React sets refs before it runs this component's effects, so both scroll hooks find the
        // element on their first run.
        viewport.current = element
        setNodeRef(element)
      }}
      data-panel-strip=""
      role="tablist"
      aria-label={t("tabs", { place })}
      onKeyDown={goToTab}
      className="flex min-w-0 flex-1 [scrollbar-width:none] gap-4 overflow-x-auto overflow-y-hidden px-4"
    >
      {group.tabIds.map((tabId, index) => (
        <PanelTabButton
          key={tabId}
          tabId={tabId}
          groupId={group.id}
          index={index}
          isActive={tabId === group.activeTabId}
          insertion={
            insertionIndex === index
              ? "before"
              : insertionIndex === index + 1 && index + 1 === group.tabIds.length
                ? "after"
                : null
          }
        />
      ))}
    </div>
  )
}

/** The place in this strip where the dragged tab would go. */
function useInsertionIndex({ id, tabIds }: PanelGroup): number | null {
  const { tabId, target } = useContext(PanelDragContext)
  // The drag context is shared by all strips; only the one that the target names shows a mark.
  if (target?.kind !== "tabs" || target.groupId !== id) return null
  return getVisibleInsertionIndex(tabIds, tabId, target.index)
}

function useRevealedTab(viewport: { current: HTMLElement | null }, tabId: string): void {
  useLayoutEffect(() => {
    const strip = viewport.current
    const tab = strip && findTabButton(strip, tabId)
    if (!tab) return undefined
    const reveal = (behavior: ScrollBehavior): void => {
      if (!canHoldTab(strip, tab)) return
      strip.scrollTo({ left: revealedScrollLeft(strip, tab), behavior })
    }
    const isStill = matchMedia("(prefers-reduced-motion: reduce)").matches
    // Null until the observer's first report. That one may scroll smoothly; later ones come from a
    // strip that has changed its width, and jump. A new active tab runs the effect afresh, so each
    // switch can be smooth again.
    let width: number | null = null
    // It tells of the first layout, too, which nobody has to force then.
    const sizes = new ResizeObserver(() => {
      // Changes in height are reported too, but do not move the tabs.
      if (strip.clientWidth === width) return
      // Also when the tab is in view: an earlier scroll that is still under way ends here.
      reveal(width === null && !isStill ? "smooth" : "instant")
      width = strip.clientWidth
    })
    sizes.observe(strip)
    // Otherwise a later change of width would still bring the former tab into view.
    return () => sizes.disconnect()
  }, [viewport, tabId])
}

function useSidewaysWheel(viewport: { current: HTMLElement | null }): void {
  useEffect(() => {
    const strip = viewport.current
    if (!strip) return undefined
    const turn = (wheel: WheelEvent): void => {
      // A turn that the strip makes no use of is left to the page.
      if (scrollTabsSideways(strip, wheel)) wheel.preventDefault()
    }
    // React's own listeners may not keep the page from scrolling.
    strip.addEventListener("wheel", turn, { passive: false })
    return () => strip.removeEventListener("wheel", turn)
  }, [viewport])
}

function findTabButton(strip: HTMLElement, tabId: string): HTMLElement | null {
  // An id may hold a quote or a backslash, which would break the selector unescaped.
  return strip.querySelector(`[data-panel-tab-id="${CSS.escape(tabId)}"]`)
}
