import type { AnyRouter } from "@tanstack/react-router"
import { readCreatedChatId } from "../../../places/chat/index.ts"

/** Of the page, and of the panels beside it. */
const FIELDS = ":is(main, [data-panel-content]) :is(input, textarea, [contenteditable=true])"

/**
 * A page that somebody leaves stays until the next one is there. What they type meanwhile is not meant
 * for it, so that its fields take nothing. Gives the function that ends it.
 */
export function closeLeftFields(router: AnyRouter): () => void {
  let reopen: (() => void) | null = null
  const stops = [
    router.subscribe("onBeforeNavigate", ({ pathChanged, toLocation }) => {
      reopen?.()
      // A new chat keeps its field when it gets its address.
      const isLeft = pathChanged && readCreatedChatId(toLocation.state) === undefined
      reopen = isLeft ? closeFields() : null
    }),
    router.subscribe("onResolved", () => reopen?.())
  ]
  return () => {
    for (const stop of stops) stop()
    reopen?.()
  }
}

/** Gives the function that opens those again which are still there. */
function closeFields(): () => void {
  const fields = [...document.querySelectorAll<HTMLElement>(FIELDS)]
  const focused = fields.find((field) => field === document.activeElement)
  focused?.blur()
  for (const field of fields) field.inert = true
  return () => {
    for (const field of fields) field.inert = false
    if (document.activeElement === document.body) focused?.focus()
  }
}
