import type { FileTypeResult } from "file-type"

/** More than any format needs to be told by its start. */
const headBytes = 4100

/** What the bytes say that a file is. Undefined for plain text and for what nobody knows. */
export async function sniffBytes(bytes: Uint8Array): Promise<FileTypeResult | undefined> {
  // Few people attach a file in their first second: until then the detector stays where it is.
  const { fileTypeFromBuffer } = await import("file-type")
  return fileTypeFromBuffer(bytes)
}

export const sniffHead = async (file: Blob): Promise<FileTypeResult | undefined> =>
  sniffBytes(await file.slice(0, headBytes).bytes())

const mimeTypes = new WeakMap<File, Promise<string>>()

/** What the file's start says, else what the system says of its name. Read once for each file. */
export function getBestEffortMimeType(file: File): Promise<string> {
  const known = mimeTypes.get(file)
  if (known) return known
  const answer = sniffHead(file).then(
    (detected) => detected?.mime ?? file.type.toLowerCase(),
    () => file.type.toLowerCase()
  )
  mimeTypes.set(file, answer)
  return answer
}
