/** Copies what is selected in the terminal. Gives the function that ends it. */
export function registerCopyCommand(host: HTMLElement, selectedText: () => string): () => void {
  const copy = (event: ClipboardEvent): void => {
    const { target, clipboardData } = event
    // The text area copies what is selected in it.
    if (target instanceof HTMLTextAreaElement && target.selectionEnd > target.selectionStart) return
    const text = selectedText()
    if (text === "" || !clipboardData) return
    clipboardData.setData("text/plain", text)
    event.preventDefault()
  }
  host.addEventListener("copy", copy, true)
  return () => host.removeEventListener("copy", copy, true)
}

/** Where the clipboard's own interface is refused, the emulator's hidden input copies. */
export async function copyText(
  input: HTMLTextAreaElement | undefined,
  text: string
): Promise<void> {
  await navigator.clipboard.writeText(text).catch(() => copyWithExecCommand(input, text))
}

export function copyWithExecCommand(input: HTMLTextAreaElement | undefined, text: string): void {
  if (!input) return
  const focused = document.activeElement
  const { position, left, top, opacity } = input.style
  input.value = text
  Object.assign(input.style, { position: "fixed", left: "-9999px", top: "0", opacity: "0" })
  input.focus()
  input.setSelectionRange(0, text.length)
  document.execCommand("copy")
  input.value = ""
  Object.assign(input.style, { position, left, top, opacity })
  if (focused instanceof HTMLElement) focused.focus()
}
