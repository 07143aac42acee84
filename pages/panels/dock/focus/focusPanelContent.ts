import { findFocusable } from "../../../base/design-system/index.ts"

/** What a panel is there for takes the focus if it names nothing itself: not the buttons above. */
const FIELDS = "[contenteditable=true], textarea, input, iframe"

export function focusPanelContent(root: HTMLElement | null, tabId: string): void {
  const content = findPanelContent(root, tabId)
  if (content) focusInside(content)
}

function focusInside(content: HTMLElement): void {
  const [field] = content.querySelector("[data-panel-focus]") ? [] : findFocusable(content, FIELDS)
  if (field) field.focus({ preventScroll: true })
  else requestPanelFocus(content)
}

/**
 * Focuses what the content has marked for it. Until there is something the content holds the focus
 * itself, marked as waiting.
 */
function requestPanelFocus(content: HTMLElement): void {
  content.querySelector<HTMLElement>("[data-panel-focus]")?.focus({ preventScroll: true })
  if (content.contains(document.activeElement) && document.activeElement !== content) return
  content.dataset.panelFocusPending = ""
  content.focus({ preventScroll: true })
  passFocusOn(content)
}

/** What a panel has to load first takes the focus when it comes, unless the user has moved on. */
function passFocusOn(content: HTMLElement): void {
  const observer = new MutationObserver(() => {
    const isThere = content.querySelector("[data-panel-focus]") || findFocusable(content, FIELDS)[0]
    if (!isThere) return
    observer.disconnect()
    focusInside(content)
  })
  observer.observe(content, { childList: true, subtree: true })
  const stop = (): void => {
    observer.disconnect()
    delete content.dataset.panelFocusPending
  }
  content.addEventListener("focusout", stop, { once: true })
}

export function findPanelContent(root: HTMLElement | null, tabId: string): HTMLElement | null {
  return root?.querySelector(`[data-panel-content="${CSS.escape(tabId)}"]`) ?? null
}

/** Whether the focus on an element counts as being in the tab: in its content, or on its strip. */
export function doesPanelTabOwnFocus(
  root: HTMLElement | null,
  tabId: string,
  element: Element | null
): boolean {
  if (!root || !element) return false
  if (findPanelContent(root, tabId)?.contains(element)) return true
  const button = element.closest("[data-panel-tab-id]")
  if (button) return button.getAttribute("data-panel-tab-id") === tabId
  const group = element.closest("[data-panel-group-id]")
  if (!group || !root.contains(group)) return false
  const selected = group.querySelector('[role="tab"][aria-selected="true"]')
  return selected?.getAttribute("data-panel-tab-id") === tabId
}
