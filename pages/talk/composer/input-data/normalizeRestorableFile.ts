import type { ChatInputFile } from "./ChatInputFile.ts"

/** A file as it can be kept for later. Null: it would be lost by then, or be seen by nobody. */
export function normalizeRestorableFile(file: ChatInputFile): ChatInputFile | null {
  if (file.is === "library-document") return file
  const preview = file.upload.status === "uploaded" ? file.upload.preview : undefined
  if (preview?.type !== "browser_read_url" || !isDurablePreviewUrl(preview.url)) return null
  const { data: _, ...kept } = file
  return { ...kept, b64Data: "" }
}

const endOfSignedAddress = /[?&](expires|expiry|exp|x-amz-expires|se)=/i

/** Whether an address still leads to the file after a restart. Signed ones end by themselves. */
export const isDurablePreviewUrl = (url: string): boolean =>
  /^(https?:|\/)/i.test(url) && !endOfSignedAddress.test(url)
