/** The protocol's binding: only the world of this script has it. */
declare const desktopShellHead: (json: string) => void

const collectingMs = 200
const mostIcons = 32
/** Small pictures can be part of their address. */
const longestAddress = 200_000

/** Tells of the icons that a page names for itself, and that its title has changed. */
export default function start(): void {
  if (window.top !== window) return
  const told = { icons: "", title: "" }
  let isWaiting = false
  const tell = (): void => {
    isWaiting = false
    const { title } = document
    const icons = JSON.stringify(findIcons())
    if (icons !== told.icons) desktopShellHead(icons)
    // The browser has the title itself, and says nothing while nobody sees its windows.
    if (title !== told.title) desktopShellHead(`"title"`)
    Object.assign(told, { icons, title })
  }
  const tellSoon = (): void => {
    if (!isWaiting) setTimeout(tell, collectingMs)
    isWaiting = true
  }
  document.addEventListener("DOMContentLoaded", () => {
    tell()
    new MutationObserver(tellSoon).observe(document.head ?? document, {
      subtree: true,
      childList: true,
      characterData: true,
      attributeFilter: ["rel", "href", "type", "sizes", "media"]
    })
  })
}

function findIcons(): readonly string[] {
  const links = document.querySelectorAll<HTMLLinkElement>(`link[rel~="icon" i][href]`)
  const named = Array.from(links)
    .slice(0, mostIcons)
    .map(({ href }) => href)
    .filter((href) => href.length <= longestAddress)
  if (links.length > 0) return named
  // Where browsers look when a page names none.
  return /^https?:$/.test(location.protocol) ? [`${location.origin}/favicon.ico`] : []
}
