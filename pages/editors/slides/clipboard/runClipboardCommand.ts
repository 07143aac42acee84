export type ClipboardCommand = "cut" | "copy" | "paste"

/** Does what the keys do, where the focus is. */
export async function runClipboardCommand(command: ClipboardCommand): Promise<void> {
  if (command !== "paste") {
    document.execCommand(command)
    return
  }
  const clipboardData = await readClipboard()
  const event = new ClipboardEvent("paste", { clipboardData, bubbles: true, cancelable: true })
  const place = document.activeElement ?? document.body
  const text = clipboardData.getData("text/plain")
  // Nobody has taken it: it is for a text field, and no page can paste into one by an event.
  if (place.dispatchEvent(event) && text) document.execCommand("insertText", false, text)
}

/** As a paste by keys would bring it. */
async function readClipboard(): Promise<DataTransfer> {
  const data = new DataTransfer()
  for (const item of await navigator.clipboard.read()) {
    for (const type of item.types) {
      const blob = await item.getType(type)
      if (type.startsWith("image/")) data.items.add(new File([blob], "", { type }))
      else data.setData(type, await blob.text())
    }
  }
  return data
}
