const named = "[data-testid], [role], a, button, input, select, textarea"

/** What kind of thing somebody has used, and never a word of it: names of buttons may be titles of chats. */
export function describeTarget(target: Node | null | undefined): string {
  const element = target instanceof Element ? target : target?.parentElement
  const found = element?.closest(named) ?? element
  if (!found) return "unknown"
  const role = found.getAttribute("role")
  const testId = found.getAttribute("data-testid")
  return [
    found.localName,
    ...(role ? [`[role=${role}]`] : []),
    ...(testId ? [`[data-testid=${testId}]`] : [])
  ].join("")
}
