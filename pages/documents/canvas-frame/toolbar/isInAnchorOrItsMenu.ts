/** Whether something happened in the bar, or in a menu that was opened from it and stands elsewhere. */
export function isInAnchorOrItsMenu(anchor: Element | null, target: EventTarget | null): boolean {
  if (!anchor || !(target instanceof Element)) return false
  if (anchor.contains(target)) return true
  const opener = target.closest('[role="menu"]')?.getAttribute("aria-labelledby")
  return Boolean(opener && anchor.querySelector(`#${CSS.escape(opener)}`))
}
