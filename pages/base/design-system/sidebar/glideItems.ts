import { glide } from "../kit/glide.ts"

/** Marks the items of a list that glide to their new places when others come, go or change order. */
export const GLIDING_ITEM_ATTRIBUTE = "data-glides"

/** Watches the list itself: an item that only moved is not drawn anew, so it could not know. */
export function glideItems(list: HTMLElement): () => void {
  let places = readPlaces(list)
  const changes = new MutationObserver(() => {
    const before = places
    places = readPlaces(list)
    for (const [item, top] of places) glide(item, 0, (before.get(item) ?? top) - top, "base")
  })
  changes.observe(list, { childList: true })
  const resizes = new ResizeObserver(() => {
    places = readPlaces(list)
  })
  resizes.observe(list)
  return () => {
    changes.disconnect()
    resizes.disconnect()
  }
}

function readPlaces(list: HTMLElement): ReadonlyMap<HTMLElement, number> {
  const items = list.querySelectorAll<HTMLElement>(`:scope > [${GLIDING_ITEM_ATTRIBUTE}]`)
  return new Map([...items].map((item) => [item, item.offsetTop]))
}
