import type { Page } from "#desktop-shell"

/** Lets a page show only what it may, and gives `leave` all other addresses that it asks for. */
export function keepInside(
  page: Page,
  mayShow: (url: string) => boolean,
  leave: (url: string) => void
): void {
  // The app has no tabs, so whatever wants another window is a link as well.
  page.on("window-requested", ({ url }) => leave(url))
  page.on("will-navigate", (request) => {
    // What the app itself loads has no initiator.
    if (!request.isMainFrame || !request.initiator || mayShow(request.url)) return
    request.preventDefault()
    leave(request.url)
  })
}
