import type { TableOfContentsItem } from "./TableOfContentsProvider.tsx"

/** The headings of a document on the page, by their ids. */
export class HeadingElements {
  readonly #container: Element
  #elements: ReadonlyMap<string, HTMLElement> = new Map()

  constructor(container: Element) {
    this.#container = container
  }

  /** Looks for them again, and gives what they say. */
  scan(): readonly TableOfContentsItem[] {
    const headings = this.#container.querySelectorAll<HTMLElement>(
      ":is(h1, h2, h3, h4, h5, h6)[id]"
    )
    this.#elements = new Map(Array.from(headings, (heading) => [heading.id, heading]))
    return Array.from(headings, ({ id, tagName, textContent }) => ({
      depth: Number(tagName.slice(1)),
      id,
      label: textContent.trim()
    }))
  }

  /** A heading that was drawn anew has another element than before. */
  find(id: string): HTMLElement | null {
    if (!this.#elements.get(id)?.isConnected) this.scan()
    const heading = this.#elements.get(id)
    if (heading?.isConnected) return heading
    const element = document.getElementById(id)
    return this.#container.contains(element) ? element : null
  }

  /** The one that somebody reads below: the last that has passed the line, in pixels from the top. */
  findActiveId(lineY: number): string | null {
    let active: string | null = null
    for (const [id, heading] of this.#elements) {
      if (active !== null && heading.getBoundingClientRect().top > lineY) break
      active = id
    }
    return active
  }
}
