/**
 * Holds what decides whether a growing text is still followed to its end, and computes the next
 * state for each event without touching the old one. Writing that starts forgets an earlier scroll
 * of the user; a scroll of the user is then remembered until the next start or the end of a scroll
 * by the editor.
 */
export interface DomAutoScrollState {
  /** The user left the end while text was being written. */
  readonly hasUserScrolled: boolean
  readonly wasGenerating: boolean
  /** The editor itself is moving the text. */
  readonly isProgrammaticScroll: boolean
  readonly lastSyncedContent: string
}

export type DomAutoScrollAction =
  | { readonly type: "GENERATION_STARTED" }
  | { readonly type: "GENERATION_FINISHED" }
  | { readonly type: "USER_SCROLLED" }
  | { readonly type: "PROGRAMMATIC_SCROLL_START" }
  | { readonly type: "PROGRAMMATIC_SCROLL_END" }
  | { readonly type: "CONTENT_SYNCED"; readonly content: string }

export const initialDomAutoScrollState: DomAutoScrollState = {
  hasUserScrolled: false,
  wasGenerating: false,
  isProgrammaticScroll: false,
  lastSyncedContent: ""
}

export function reduceDomAutoScrollState(
  state: DomAutoScrollState,
  action: DomAutoScrollAction
): DomAutoScrollState {
  switch (action.type) {
    case "GENERATION_STARTED":
      return { ...state, hasUserScrolled: false, wasGenerating: true }
    case "GENERATION_FINISHED":
      return { ...state, wasGenerating: false }
    case "USER_SCROLLED":
      return { ...state, hasUserScrolled: true }
    case "PROGRAMMATIC_SCROLL_START":
      return { ...state, isProgrammaticScroll: true }
    case "PROGRAMMATIC_SCROLL_END":
      // A scroll of the editor's own ends at the end of the text, so following goes on from there.
      return { ...state, isProgrammaticScroll: false, hasUserScrolled: false }
    // Only CONTENT_SYNCED is left here, which is why action.content can be read. Another action
    // type needs a case above.
    default:
      return { ...state, lastSyncedContent: action.content }
  }
}
