/** Answers whether the text is on the clipboard now. Never fails. */
export async function copyTextToClipboard(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    // Not offered on this page, or refused: the old way may still be open.
    return copyByCommand(text)
  }
}

function copyByCommand(text: string): boolean {
  if (typeof document === "undefined") return false
  const focused = document.activeElement
  const area = document.createElement("textarea")
  try {
    area.value = text
    area.readOnly = true
    Object.assign(area.style, { position: "fixed", top: "-1000px", opacity: "0" })
    document.body.append(area)
    area.focus()
    area.select()
    return document.execCommand("copy")
  } catch {
    return false
  } finally {
    area.remove()
    if (focused instanceof HTMLElement) focused.focus()
  }
}
