import { mountableMarkup } from "../slide/mountableMarkup.ts"

/** An element as it would look with another text. */
export interface DrawnPreview {
  /** Of the text that it belongs to. */
  readonly epoch: number
  readonly revision: number
  /** Its mark on the slide. */
  readonly nodeId: string
  readonly svg: string
}

interface Swap {
  readonly draft: Element
  readonly original: Element
}

const swaps = new WeakMap<Element, Swap>()
const DRAFT_DEFS_ATTRIBUTE = "data-draft-defs"

export const presentationElementSelector = (nodeId: string): string =>
  `[data-element="${CSS.escape(nodeId)}"]`

/** Puts a preview in the place of its element. False where one of the two isn't drawn. */
export function applyPresentationDraft(
  host: Element,
  { nodeId, svg }: DrawnPreview,
  mount: string
): boolean {
  const root = host.querySelector("svg")
  const known = swaps.get(host)
  if (known && known.draft !== root?.querySelector(presentationElementSelector(nodeId))) {
    restorePresentationDraft(host)
  }
  const mounted = root?.querySelector(presentationElementSelector(nodeId))
  const parsed = new DOMParser().parseFromString(mountableMarkup(svg, mount), "image/svg+xml")
  const draft = parsed.querySelector(presentationElementSelector(nodeId))
  if (!root || !mounted || !draft) return false
  const original = swaps.get(host)?.original ?? mounted
  draftDefsOf(root).replaceChildren(
    ...Array.from(parsed.querySelectorAll("defs"), ({ children }) => [...children]).flat()
  )
  mounted.replaceWith(draft)
  swaps.set(host, { draft, original })
  return true
}

/** Puts the element back that the deck has. */
export function restorePresentationDraft(host: Element): boolean {
  const swap = swaps.get(host)
  if (!swap) return false
  swaps.delete(host)
  host.querySelector(`[${DRAFT_DEFS_ATTRIBUTE}]`)?.remove()
  if (host.contains(swap.draft)) swap.draft.replaceWith(swap.original)
  return true
}

/** What previews refer to, apart from the slide's own. */
export function draftDefsOf(root: SVGSVGElement): Element {
  const known = root.querySelector(`:scope > defs[${DRAFT_DEFS_ATTRIBUTE}]`)
  if (known) return known
  const defs = document.createElementNS("http://www.w3.org/2000/svg", "defs")
  defs.setAttribute(DRAFT_DEFS_ATTRIBUTE, "")
  root.prepend(defs)
  return defs
}
