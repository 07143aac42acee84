/** What the clipboard holds, as JSON can carry it. */
export interface ClipboardTexts {
  readonly text?: string
  readonly html?: string
  /** In base64. */
  readonly png?: string
}

export default { read, write }

async function read(): Promise<ClipboardTexts> {
  const items = await navigator.clipboard.read()
  // Takes the first item that offers the type, and gives undefined when none does.
  const find = async <Value>(type: string, decode: (blob: Blob) => Promise<Value>) => {
    const item = items.find(({ types }) => types.includes(type))
    return item && decode(await item.getType(type))
  }
  const texts = {
    text: await find("text/plain", (blob) => blob.text()),
    html: await find("text/html", (blob) => blob.text()),
    png: await find("image/png", toBase64)
  }
  // Types that were not found stay as keys with undefined, which JSON.stringify leaves out.
  return texts as ClipboardTexts
}

async function write({ text, html, png }: ClipboardTexts): Promise<void> {
  const formats: Record<string, Blob> = {}
  // An empty text still counts as a format; just undefined leaves one out.
  if (text !== undefined) formats["text/plain"] = new Blob([text], { type: "text/plain" })
  if (html !== undefined) formats["text/html"] = new Blob([html], { type: "text/html" })
  if (png !== undefined) {
    // atob gives one character per byte, so "AQI=" becomes the bytes 1 and 2.
    const bytes = Uint8Array.from(atob(png), (character) => character.charCodeAt(0))
    formats["image/png"] = new Blob([bytes], { type: "image/png" })
  }
  // One item holds all formats as alternatives of the same content. At least one is needed, as
  // ClipboardItem refuses an empty record.
  await navigator.clipboard.write([new ClipboardItem(formats)])
}

function toBase64(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    // The result is a data URL; what follows its comma is the base64.
    reader.addEventListener("load", () => resolve((reader.result as string).replace(/^.*,/, "")))
    reader.addEventListener("error", () => reject(reader.error))
    reader.readAsDataURL(blob)
  })
}
