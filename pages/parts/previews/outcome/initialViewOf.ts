import type { InitialView, PreviewView } from "./PreviewOutcome.ts"

/** How a text is shown first. A passage that was searched for stands in the text itself. */
export function initialViewOf(
  tooLongToRender: boolean,
  hasSelection: boolean,
  savedView: PreviewView | undefined
): InitialView {
  if (hasSelection) return { view: "source", reason: "search_match" }
  if (tooLongToRender) return { view: "source", reason: "too_long" }
  if (savedView) return { view: savedView, reason: "saved" }
  return { view: "rendered", reason: "default" }
}
