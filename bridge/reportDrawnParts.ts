import { WindowControlChannels, type DrawnPart } from "#shared/desktop/shell/channels.ts"

const parts = "[data-window-part]"

/** Tells the main process what the page draws, each time that it changes: the window is cut to it. */
export function reportDrawnParts(): void {
  let told = ""
  const report = (): void => {
    const drawn = Array.from(document.querySelectorAll(parts), readPart)
    const text = JSON.stringify(drawn)
    if (text === told) return
    told = text
    desktopShell.send(WindowControlChannels.WINDOW_DRAWN, drawn)
  }
  const sizes = new ResizeObserver(report)
  // A hidden page hears of no sizes until it shows.
  const changes = new MutationObserver(() => {
    sizes.disconnect()
    document.querySelectorAll(parts).forEach((part) => sizes.observe(part))
    report()
  })
  changes.observe(document, { childList: true, subtree: true, characterData: true })
  addEventListener("resize", report)
}

function readPart(part: Element): DrawnPart {
  const { left, top, right, bottom } = part.getBoundingClientRect()
  const [x, y] = [toPixel(left), toPixel(top)]
  const radius = Number.parseFloat(getComputedStyle(part).borderStartStartRadius) || 0
  return { x, y, width: toPixel(right) - x, height: toPixel(bottom) - y, radius }
}

/** Edges are drawn on whole pixels of the screen. */
const toPixel = (length: number): number => Math.round(length * devicePixelRatio) / devicePixelRatio
