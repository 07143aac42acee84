import { createHeadingIds } from "./headingIdsTransform.ts"

/** Leads to the heading that an address such as "#prices" means. For texts whose headings have no ids. */
export function showHeading(text: Element | null, address: string): void {
  const nextId = createHeadingIds()
  const headings = [...(text?.querySelectorAll("h1, h2, h3, h4, h5, h6") ?? [])]
  const sought = hashOf(address)
  headings.find(({ textContent }) => hashOf(`#${nextId(textContent)}`) === sought)?.scrollIntoView()
}

const hashOf = (place: string): string => new URL(place, location.href).hash
