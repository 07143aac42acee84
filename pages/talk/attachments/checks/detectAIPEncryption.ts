import { extractFileExtension } from "../kinds/acceptedFileTypes.ts"

/** A container of streams, in which Office keeps a document that it has encrypted. */
const compoundFile = [0xd0, 0xcf, 0x11, 0xe0, 0xa1, 0xb1, 0x1a, 0xe1]
const drmStream = "DRMEncrypted"
const officeExtensions = new Set(["docx", "pptx", "xlsx"])

/** Whether the organization's rights management has encrypted a document. Its name stays as it was. */
export async function detectAIPEncryption(file: File): Promise<boolean> {
  const extension = extractFileExtension(file.name) ?? ""
  try {
    if (officeExtensions.has(extension)) {
      const head = await file.slice(0, compoundFile.length).bytes()
      const isEncrypted = compoundFile.every((byte, index) => head[index] === byte)
      // One that asks for a password is encrypted, too. Only the names of its streams tell.
      return (
        isEncrypted && new TextDecoder("utf-16le").decode(await file.bytes()).includes(drmStream)
      )
    }
    return extension === "pdf" && (await isEncryptedPdf(file))
  } catch {
    // The checks that follow say that it can't be read.
    return false
  }
}

/** Encrypted PDF files carry the real one within. The name of its handler stands near one of the ends. */
async function isEncryptedPdf(file: File): Promise<boolean> {
  const reach = 64 * 1024
  const ends = await Promise.all([file.slice(0, reach).text(), file.slice(-reach).text()])
  return ends.some((text) => text.includes("MicrosoftIRMServices"))
}
