import { doesPanelTabOwnFocus, findPanelContent } from "./focusPanelContent.ts"

/**
 * Says whether the focus may still be moved for a tab that takes its time to close. It may not once
 * the user has put it elsewhere.
 */
export interface PanelFocusLease {
  readonly canRestore: () => boolean
  readonly release: () => void
}

/** Gives null when the tab does not have the focus. A native view has it without the page knowing. */
export function acquirePanelFocusLease(
  root: HTMLElement | null,
  tabId: string,
  isNativeRequest: boolean
): PanelFocusLease | null {
  if (isNativeRequest) findPanelContent(root, tabId)?.focus({ preventScroll: true })
  else if (!doesPanelTabOwnFocus(root, tabId, document.activeElement)) return null

  const watch = new AbortController()
  const hearFocus = ({ target }: FocusEvent): void => {
    if (!(target instanceof Element) || target === document.body) return
    if (!doesPanelTabOwnFocus(root, tabId, target)) watch.abort()
  }
  document.addEventListener("focusin", hearFocus, { signal: watch.signal })
  window.addEventListener("blur", () => watch.abort(), { signal: watch.signal })
  return { canRestore: () => !watch.signal.aborted, release: () => watch.abort() }
}
