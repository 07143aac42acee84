import {
  supportedImageType,
  writeClipboardImageFile,
  type ClipboardImageClient
} from "./clipboardImage.ts"

/** Types the path of a pasted picture. Gives the function that ends it. */
export function registerImagePaste(
  host: HTMLElement,
  client: ClipboardImageClient,
  writePath: (text: string) => unknown,
  pasteText: (text: string) => unknown
): () => void {
  const writeOrPaste = async (picture: File, mime: string, text: string): Promise<void> => {
    const isWritten = await writeClipboardImageFile(picture, mime, client, writePath)
    if (!isWritten && text !== "") pasteText(text)
  }
  const paste = (event: ClipboardEvent): void => {
    const { clipboardData } = event
    const item = [...(clipboardData?.items ?? [])].find(({ type }) => type.startsWith("image/"))
    const picture = item?.getAsFile()
    const mime = picture && supportedImageType(picture)
    if (!clipboardData || !picture || !mime) return
    event.preventDefault()
    // Gone once the event is over.
    const text = clipboardData.getData("text/plain")
    void writeOrPaste(picture, mime, text)
  }
  host.addEventListener("paste", paste, true)
  return () => host.removeEventListener("paste", paste, true)
}

/** Takes all pasted text, which the emulator would pass on with its control characters. */
export function registerTextPaste(
  host: HTMLElement,
  pasteText: (text: string) => unknown
): () => void {
  const paste = (event: ClipboardEvent): void => {
    event.stopPropagation()
    // A picture has been taken from the event.
    if (event.defaultPrevented) return
    event.preventDefault()
    pasteText(event.clipboardData?.getData("text/plain") ?? "")
  }
  host.addEventListener("paste", paste, true)
  return () => host.removeEventListener("paste", paste, true)
}
