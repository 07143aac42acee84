import { refuseDocument } from "./refuseDocument.ts"

/** The text of all pages, one after the other. */
export async function readPdf(bytes: Uint8Array): Promise<string> {
  // Large, and most people add none.
  const { getDocument, VerbosityLevel } = await import("pdfjs-dist/legacy/build/pdf.mjs")
  const task = getDocument({
    // It keeps what it is given for itself.
    data: bytes.slice(),
    verbosity: VerbosityLevel.ERRORS,
    useSystemFonts: true
  })
  try {
    const file = await task.promise
    const pages: string[] = []
    for (let number = 1; number <= file.numPages; number++) {
      // A long file would fill the memory.
      const { items } = await (await file.getPage(number)).getTextContent()
      pages.push(
        items.map((item) => ("str" in item ? `${item.str}${item.hasEOL ? "\n" : ""}` : "")).join("")
      )
    }
    return pages.join("\n\n").trim()
  } catch (error) {
    const isLocked = error instanceof Error && error.name === "PasswordException"
    throw refuseDocument(isLocked ? "encrypted_file" : "invalid")
  } finally {
    await task.destroy()
  }
}
