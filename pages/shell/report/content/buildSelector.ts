import { INTERNAL_REPORT_LIMITS } from "#shared/service/internalReport.ts"

const MAX_SELECTOR_SEGMENTS = 8

/** A CSS selector that finds the element again, from the closest ancestor with a name of its own. */
export function buildSelector(element: Element): string {
  const segments: string[] = []
  let current: Element | null = element
  while (current && segments.length < MAX_SELECTOR_SEGMENTS) {
    const anchor = readAnchor(current)
    segments.unshift(anchor ?? readStep(current))
    if (anchor) break
    current = current.parentElement
  }
  // The end of the path says most about the element.
  while (segments.length > 1 && segments.join(" > ").length > INTERNAL_REPORT_LIMITS.selector)
    segments.shift()
  return segments.join(" > ").slice(0, INTERNAL_REPORT_LIMITS.selector)
}

function readAnchor(element: Element): string | null {
  const testId = element.getAttribute("data-testid")
  if (testId) return `[data-testid="${CSS.escape(testId)}"]`
  return isStableId(element.id) ? `#${CSS.escape(element.id)}` : null
}

/** Ids that React and its libraries make are others after each start. */
const isStableId = (id: string): boolean => /^[a-z][a-z-]*$/i.test(id)

function readStep(element: Element): string {
  const same = [...(element.parentElement?.children ?? [])].filter(
    ({ localName }) => localName === element.localName
  )
  const tag = CSS.escape(element.localName)
  return same.length > 1 ? `${tag}:nth-of-type(${same.indexOf(element) + 1})` : tag
}
