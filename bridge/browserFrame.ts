import {
  BROWSER_FAVICON_METADATA_CHANNEL,
  BROWSER_NAVIGATION_CHANNEL,
  type BrowserNavigationShortcut,
  type FaviconLinkMetadata
} from "#shared/desktop/modules/browser/frameMessages.ts"
import type { FrameScriptHost } from "../desktop-shell/in-page/frame-scripts/messages.ts"

// Runs in every document that the browser panel shows, before its own scripts.
declare const desktopShell: FrameScriptHost

const mostIcons = 32
/** What the buttons at the side of a mouse mean. */
const sideButtons: Readonly<Record<number, BrowserNavigationShortcut>> = { 3: "back", 4: "forward" }

if (window.top === window) {
  desktopShell.on(BROWSER_FAVICON_METADATA_CHANNEL, (question) => {
    desktopShell.send(BROWSER_FAVICON_METADATA_CHANNEL, question, readIconLinks())
  })
}

function readIconLinks(): readonly FaviconLinkMetadata[] {
  const links = document.querySelectorAll<HTMLLinkElement>('link[rel~="icon" i][href]')
  return Array.from(links)
    .slice(0, mostIcons)
    .map(({ href, rel, type, sizes, media }) => ({
      href,
      rel,
      type,
      sizes: sizes.value,
      mediaMatches: media === "" || matchMedia(media).matches
    }))
}

const navigate = (event: MouseEvent): void => {
  const shortcut = sideButtons[event.button]
  if (!shortcut || !event.isTrusted || event.defaultPrevented) return
  // The browser would go by itself, and knows only the pages since its start.
  event.preventDefault()
  desktopShell.send(BROWSER_NAVIGATION_CHANNEL, shortcut)
}
window.addEventListener(
  "mouseup",
  () => {
    // Added anew each time, it comes after the listeners of the page, which may want the button itself.
    window.removeEventListener("mouseup", navigate)
    window.addEventListener("mouseup", navigate)
  },
  { capture: true }
)
