import { attributeOf, boxOf, findFocused, rootOf, tagOf } from "./dom.ts"
import { findPageStore, type PageStore } from "./PageStore.ts"

export interface PageEnvironment {
  readonly store: PageStore
  /** In pixels of the window. */
  readonly viewport: { readonly width: number; readonly height: number }
  readonly styleOf: (element: Element) => CSSStyleDeclaration
}

export const thisPage = (): PageEnvironment => ({
  store: findPageStore(),
  viewport: { width: innerWidth, height: innerHeight },
  styleOf: (element) => getComputedStyle(element)
})

/** They hold no text that anybody sees. */
const SKIP_TAGS: ReadonlySet<string> = new Set([
  "defs",
  "desc",
  "head",
  "link",
  "meta",
  "metadata",
  "noscript",
  "script",
  "style",
  "template",
  "title"
])

/** What the user can see of a page, for one look at it: nothing changes meanwhile. */
export class PageSight {
  readonly focused = findFocused()
  readonly #environment: PageEnvironment
  readonly #styles = new Map<Element, CSSStyleDeclaration>()
  readonly #isHidden = new Map<Element, boolean>()
  /** Labels that name their field, by root and by the field's id. */
  readonly #labels = new Map<Node, ReadonlyMap<string, Element>>()

  constructor(environment: PageEnvironment = thisPage()) {
    this.#environment = environment
  }

  styleOf(element: Element): CSSStyleDeclaration {
    const known = this.#styles.get(element)
    if (known) return known
    const style = this.#environment.styleOf(element)
    this.#styles.set(element, style)
    return style
  }

  /** By itself: whether something around it is hidden is not asked. */
  isHidden(element: Element): boolean {
    const known = this.#isHidden.get(element)
    if (known !== undefined) return known
    const isHidden = this.#looksHidden(element)
    this.#isHidden.set(element, isHidden)
    return isHidden
  }

  /** Nothing in it is for the user's eyes. */
  isSkipped(element: Element): boolean {
    return SKIP_TAGS.has(tagOf(element)) || this.isHidden(element)
  }

  /** Text flows through its borders. */
  isInline(element: Element): boolean {
    const { display } = this.styleOf(element)
    return display === "inline" || display === "contents"
  }

  isInViewport(element: Element): boolean {
    const { width, height, top, right, bottom, left } = boxOf(element)
    if (width <= 0 && height <= 0) return false
    const { viewport } = this.#environment
    return bottom > 0 && right > 0 && top < viewport.height && left < viewport.width
  }

  labelOf(field: Element): Element | null {
    const id = attributeOf(field, "id")
    const byId = id ? this.#labelsIn(rootOf(field)).get(id) : undefined
    return byId ?? field.closest("label")
  }

  #looksHidden(element: Element): boolean {
    if (element instanceof HTMLElement && Reflect.get(HTMLElement.prototype, "hidden", element))
      return true
    if (attributeOf(element, "aria-hidden") === "true") return true
    const { display, visibility } = this.styleOf(element)
    return display === "none" || visibility === "hidden"
  }

  /** A field's own list of labels would look through the whole page for each of them. */
  #labelsIn(root: Node): ReadonlyMap<string, Element> {
    const known = this.#labels.get(root)
    if (known) return known
    const labels = new Map<string, Element>()
    if (root instanceof Document || root instanceof ShadowRoot) {
      const prototype = root instanceof Document ? Document.prototype : DocumentFragment.prototype
      for (const label of prototype.querySelectorAll.call(root, "label[for]")) {
        const id = attributeOf(label, "for") ?? ""
        if (!labels.has(id)) labels.set(id, label)
      }
    }
    this.#labels.set(root, labels)
    return labels
  }
}
