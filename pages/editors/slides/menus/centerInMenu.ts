const lastCentred = new WeakMap<Element, Element>()

/** Brings an item to the middle of its list, once: whoever scrolls on stays where they are. */
export function centerInMenu(item: HTMLElement | null): void {
  const list = item?.closest<HTMLElement>("[data-presentation-menu-list]")
  if (!item || !list || lastCentred.get(list) === item) return
  lastCentred.set(list, item)
  const { top, height } = item.getBoundingClientRect()
  list.scrollTop += top - list.getBoundingClientRect().top - (list.clientHeight - height) / 2
}
