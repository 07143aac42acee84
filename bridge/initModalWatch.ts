import { WindowControlChannels } from "#shared/desktop/shell/channels.ts"

const dialogs = ':is([role="dialog"], [role="alertdialog"])'
/** A dialog that closes is still drawn for a moment. Popovers have the same role and block nothing. */
const openModals = `${dialogs}:not([data-state="closed"], [data-radix-popper-content-wrapper] *)`

/**
 * Tells the main process whether something modal lies over the page, now and after each change. Gives
 * the function that ends it.
 */
export function initModalWatch(): () => void {
  let lastSent: boolean | undefined
  const report = (): void => {
    const isOpen = document.querySelector(openModals) !== null
    if (isOpen === lastSent) return
    lastSent = isOpen
    desktopShell.send(WindowControlChannels.MODAL_OPEN_CHANGED, isOpen)
  }
  report()
  const observer = new MutationObserver((changes) => {
    if (changes.some(canAffectModal)) report()
  })
  observer.observe(document.body, {
    subtree: true,
    childList: true,
    attributeFilter: ["data-state"]
  })
  return () => observer.disconnect()
}

/** Looks at what changed only: an answer that streams changes the page all the time. */
function canAffectModal({ type, target, addedNodes, removedNodes }: MutationRecord): boolean {
  if (type === "attributes") return (target as Element).matches(dialogs)
  return [...addedNodes, ...removedNodes].some(
    (node) =>
      node instanceof Element && (node.matches(dialogs) || node.querySelector(dialogs) !== null)
  )
}
