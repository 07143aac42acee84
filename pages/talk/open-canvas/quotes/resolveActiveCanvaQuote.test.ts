/*
 * Checks when a quote belongs to the open document and when it is shown, by resolving one quote
 * against different open versions and dismissed keys.
 */
import { expect, it } from "vitest"
import { getCanvaQuoteKey, resolveActiveCanvaQuote } from "./resolveActiveCanvaQuote.ts"

const quote = { canvaId: "plan", canvaVersion: 3, content: "by noon" }
/**
 * Only the content differs, which is enough for another key.
 */
const other = getCanvaQuoteKey({ ...quote, content: "by night" })

// Flags left out count as false. A dismissed quote stays active and is merely hidden, while with
// version 4 open a quote of version 3 is neither.
it.each([
  { when: "its document is open", version: 3, dismissed: null, isActive: true, isVisible: true },
  { when: "a newer version is open", version: 4, dismissed: null },
  { when: "nothing is open", version: null, dismissed: null },
  { when: "it was taken out", version: 3, dismissed: getCanvaQuoteKey(quote), isActive: true },
  {
    when: "another was taken out",
    version: 3,
    dismissed: other,
    isActive: true,
    isVisible: true,
    clears: true
  }
])("shows a quote or not when $when", ({ version, dismissed, isActive, isVisible, clears }) => {
  const openCanva = version === null ? null : { id: "plan", version }
  expect(resolveActiveCanvaQuote({ dismissedQuoteKey: dismissed, openCanva, quote })).toEqual({
    activeQuote: isActive ? quote : null,
    quoteKey: isActive ? getCanvaQuoteKey(quote) : null,
    visibleQuote: isVisible ? quote : null,
    shouldClearDismissedQuote: clears ?? false
  })
})
