import type { ReaderSpot } from "../stream/threadArrivals.ts"

/** What stands at the top of the view when it is scrolled so far. */
export function readerSpotOf(
  scroller: HTMLElement,
  scrollTop: number = scroller.scrollTop
): ReaderSpot {
  const { top } = scroller.getBoundingClientRect()
  for (const message of scroller.querySelectorAll<HTMLElement>("[data-message-id]")) {
    const rect = message.getBoundingClientRect()
    const contentTop = rect.top - top + scroller.scrollTop
    if (contentTop + rect.height > scrollTop) {
      return { messageId: message.dataset["messageId"]!, top: contentTop - scrollTop, scrollTop }
    }
  }
  return { messageId: null, top: 0, scrollTop }
}
