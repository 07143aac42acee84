/** What clicks are meant for, even while it is off: not all of it can take the focus. */
export const interactiveSelector = [
  "a[href]",
  "button",
  "input",
  "label",
  "select",
  "textarea",
  "summary",
  "[contenteditable]:not([contenteditable=false])",
  "[tabindex]"
].join()

/**
 * Whether an event that came up to `container` belongs to a control inside it. So does one from
 * elsewhere on the page: React hands on the events of a menu that was opened in the container as if
 * the menu stood there.
 */
export function isInteractiveDescendant(target: EventTarget, container: Element): boolean {
  if (!(target instanceof Element)) return false
  if (!container.contains(target)) return true
  const control = target.closest(interactiveSelector)
  return control !== null && control !== container && container.contains(control)
}
