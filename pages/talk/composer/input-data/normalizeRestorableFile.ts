import type { ChatInputFile } from "./ChatInputFile.ts"

/** A file as it can be kept for later. Null: it would be lost by then, or be seen by nobody. */
export function normalizeRestorableFile(file: ChatInputFile): ChatInputFile | null {
  if (file.is === "library-document") return file
  const { data: _, upload, ...facts } = file
  if (upload.status !== "uploaded") return null
  const { preview, ...stored } = upload
  const kept = { ...facts, b64Data: "" }
  if (preview?.type === "browser_read_url" && isDurablePreviewUrl(preview.url)) {
    return { ...kept, upload }
  }
  // Whoever reads the message finds such a file without its address.
  return upload.reference.referenceType === "message_file" ? { ...kept, upload: stored } : null
}

const endOfSignedAddress = /[?&](expires|expiry|exp|x-amz-expires|se)=/i

/** Whether an address still leads to the file after a restart. Signed ones end by themselves. */
export const isDurablePreviewUrl = (url: string): boolean =>
  /^(https?:|\/)/i.test(url) && !endOfSignedAddress.test(url)
