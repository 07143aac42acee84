/** What belongs to the page and not to the answer. A block of code stands inside of its buttons' frame. */
const IGNORED_CONTENT_SELECTOR = [
  "button",
  "[role=button]",
  "input",
  "select",
  "textarea",
  "svg",
  "style",
  "[data-non-copyable]:not(:has(pre, code, .select-text, .select-all))",
  // What a formula says to those who hear it.
  ".katex-mathml"
].join()
/** Says whether what it holds can be selected. */
const SELECT_BOUNDARY_SELECTOR = ".select-none, .select-text, .select-all"
const IGNORED_OR_SELECT_NONE_SELECTOR = `${IGNORED_CONTENT_SELECTOR}, .select-none`

/** Whether a selection inside the root leaves this out. */
export function isIgnoredSelectionContent(element: Element | null, root: Element): boolean {
  if (!element) return false
  if (element.closest(IGNORED_CONTENT_SELECTOR)) return true
  const boundary = element.closest(SELECT_BOUNDARY_SELECTOR)
  return (
    boundary !== null &&
    boundary !== root &&
    root.contains(boundary) &&
    boundary.classList.contains("select-none")
  )
}

export function rangeIntersectsIgnoredContent(range: Range, root: Element): boolean {
  const { commonAncestorContainer: ancestor } = range
  const element = ancestor instanceof Element ? ancestor : ancestor.parentElement
  if (isIgnoredSelectionContent(element, root)) return true
  if (!(ancestor instanceof Element)) return false
  return [...ancestor.querySelectorAll(IGNORED_OR_SELECT_NONE_SELECTOR)].some(
    (candidate) => range.intersectsNode(candidate) && isIgnoredSelectionContent(candidate, root)
  )
}
