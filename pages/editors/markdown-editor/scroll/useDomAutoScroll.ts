/*
 * Feeds the reducer from three effects: the start and end of the writing, scroll events, and new
 * content, which may scroll to the end. The state lives in a ref, so no change of it renders
 * again. React runs the effects in their order here, so the one for content already sees whether
 * writing began in the same render.
 */
import { useEffect, useRef, type RefObject } from "react"
import {
  initialDomAutoScrollState,
  reduceDomAutoScrollState,
  type DomAutoScrollAction,
  type DomAutoScrollState
} from "./reduceDomAutoScrollState.ts"

export interface DomAutoScrollOptions {
  /** What scrolls. */
  readonly scrollTarget: HTMLElement | undefined
  readonly isGenerating: boolean
  readonly content: string
}

/** Keeps the end in sight while somebody else writes there, until the user scrolls away. */
export function useDomAutoScroll({
  scrollTarget,
  isGenerating,
  content
}: DomAutoScrollOptions): void {
  const state = useRef(initialDomAutoScrollState)

  useEffect(() => {
    if (state.current.wasGenerating === isGenerating) return
    send(state, { type: isGenerating ? "GENERATION_STARTED" : "GENERATION_FINISHED" })
  }, [isGenerating])

  useEffect(() => {
    if (!scrollTarget) return undefined
    const scroll = () => {
      const isOwn = state.current.isProgrammaticScroll
      // The first scroll event after a move of the editor's own is taken as its end; later ones
      // count as the user's.
      if (isOwn) send(state, { type: "PROGRAMMATIC_SCROLL_END" })
      else if (state.current.wasGenerating) send(state, { type: "USER_SCROLLED" })
    }
    scrollTarget.addEventListener("scroll", scroll, { passive: true })
    return () => scrollTarget.removeEventListener("scroll", scroll)
  }, [scrollTarget])

  useEffect(() => {
    const { hasUserScrolled, wasGenerating, lastSyncedContent } = state.current
    if (lastSyncedContent === content) return
    // Noted before the checks below, so content that was not followed is not scrolled to later.
    send(state, { type: "CONTENT_SYNCED", content })
    if (!scrollTarget || !wasGenerating || hasUserScrolled) return
    const end = scrollTarget.scrollHeight - scrollTarget.clientHeight
    // Without a way to go there is no event that would end it.
    if (end - scrollTarget.scrollTop < 1) return
    // Has to be set before the scrolling, or its event would pass for the user's. With a height of
    // 1200 and 400 in sight, the end is 800.
    send(state, { type: "PROGRAMMATIC_SCROLL_START" })
    scrollTarget.scrollTo({ top: end })
  }, [scrollTarget, content])
}

function send(state: RefObject<DomAutoScrollState>, action: DomAutoScrollAction): void {
  state.current = reduceDomAutoScrollState(state.current, action)
}
