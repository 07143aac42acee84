/** Scrolls the list so that the item stands in its middle. */
export function centerTodoListItem(listElement: HTMLElement, itemElement: HTMLElement): void {
  const itemTop =
    itemElement.getBoundingClientRect().top -
    listElement.getBoundingClientRect().top +
    listElement.scrollTop
  const top = itemTop + itemElement.offsetHeight / 2 - listElement.clientHeight / 2
  listElement.scrollTo({ top: Math.max(0, top) })
}
