/*
 * Keeps the list of headings and the active one in step with the page. A change in the document
 * scans the headings again and then finds the active one; scrolling does only the second. The list
 * goes to the shared context, while the active id stays in this hook's state.
 */
import { useCallback, useEffect, useMemo, useState } from "react"
import { findScrollContainer } from "./findScrollContainer.ts"
import { HeadingElements } from "./HeadingElements.ts"
import { EMPTY_TABLE_OF_CONTENTS, useTableOfContents } from "./TableOfContentsProvider.tsx"

/** A heading counts as read a little before it reaches the top. */
const READ_BELOW_TOP_PX = 96

/** Lists the headings in `container`, an element with a document, and follows the reader. */
export function useTableOfContentsScrollSpy(container: Element | null) {
  const { setTableOfContents } = useTableOfContents()
  const [activeId, setActiveId] = useState<string | null>(null)
  const headings = useMemo(() => container && new HeadingElements(container), [container])
  useEffect(() => {
    if (!container || !headings) return undefined
    const scroller = findScrollContainer(container)
    const follow = () => {
      // The line is measured from the top of the window, as the headings are: a scroller that
      // begins at 50 puts it at 146.
      const top = scroller?.getBoundingClientRect().top ?? 0
      setActiveId(headings.findActiveId(top + READ_BELOW_TOP_PX))
    }
    // The scan comes first because `follow` searches the headings that it has stored.
    const read = () => {
      setTableOfContents(headings.scan())
      follow()
    }
    const observer = new MutationObserver(read)
    observer.observe(container, { childList: true, characterData: true, subtree: true })
    const target = scroller ?? document
    target.addEventListener("scroll", follow, { passive: true })
    // The observer reports later changes only, so what is already there is read once by hand.
    read()
    return () => {
      observer.disconnect()
      target.removeEventListener("scroll", follow)
      // Without this the list would go on showing headings of a document that is gone.
      setTableOfContents(EMPTY_TABLE_OF_CONTENTS)
    }
  }, [container, headings, setTableOfContents])
  const findHeading = useCallback((id: string) => headings?.find(id) ?? null, [headings])
  return { activeId, findHeading }
}
