import { copyTextToClipboard } from "../../base/design-system/index.ts"

/** May still be on its way, while the service makes what it leads to. */
export type ShareLink = string | Promise<string>

/** Answers whether the link is on the clipboard now. Never fails. */
export async function copyShareLink(link: ShareLink): Promise<boolean> {
  try {
    if (typeof link !== "string" && (await writeLater(link))) return true
    return await copyTextToClipboard((await link).trim())
  } catch {
    return false
  }
}

/** Pages may write during a click only: the writing begins now, the text comes later. */
async function writeLater(link: Promise<string>): Promise<boolean> {
  const blob = link.then((text) => new Blob([text.trim()], { type: "text/plain" }))
  // The clipboard may have refused before it looks at the text.
  blob.catch(() => {})
  try {
    await navigator.clipboard.write([new ClipboardItem({ "text/plain": blob })])
    return true
  } catch {
    // It takes no promises, or nothing from this page: the old way may still be open.
    return false
  }
}
