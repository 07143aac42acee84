const nativeInteractive = [
  "a[href]",
  "area[href]",
  "audio[controls]",
  "button",
  "embed",
  "iframe",
  "input:not([type=hidden])",
  "label",
  "object",
  "option",
  "select",
  "summary",
  "textarea",
  "video[controls]",
  "[contenteditable]:not([contenteditable=false])"
].join(",")

/** Roles of elements that only hold others. */
const passiveContainerRoles: ReadonlySet<string> = new Set([
  "application",
  "article",
  "feed",
  "group",
  "list",
  "listitem",
  "log",
  "main",
  "none",
  "presentation",
  "region"
])

/** Whether a press there does nothing by itself: it hits the page and no control. */
export function isNonInteractiveTarget(target: EventTarget | null): boolean {
  const passivePlaces = [null, window, document, document.body, document.documentElement]
  if (passivePlaces.includes(target as (typeof passivePlaces)[number])) return true
  if (!(target instanceof Element) || target.closest(nativeInteractive)) return false
  const role = target.closest("[role]")?.getAttribute("role")
  if (role && !passiveContainerRoles.has(role)) return false
  return (
    !target.hasAttribute("tabindex") ||
    passiveContainerRoles.has(target.getAttribute("role") ?? "") ||
    // What is drawn, such as the cells of a workbook, hears presses as a whole.
    target.matches("article, canvas, main, section, [data-chat-shell-scroll]")
  )
}
