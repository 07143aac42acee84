import { unzipSync } from "fflate"

const OPEN_XML_MAIN_PART_BY_EXTENSION: ReadonlyMap<string, string> = new Map([
  ["docx", "word/document.xml"],
  ["pptx", "ppt/presentation.xml"],
  ["xlsx", "xl/workbook.xml"]
])

/** Whether an archive holds what an Office file of that extension must have. Extracts nothing. */
export function isOpenXmlPackage(bytes: Uint8Array, extension: string): boolean {
  const mainPart = OPEN_XML_MAIN_PART_BY_EXTENSION.get(extension)
  if (mainPart === undefined) return false
  const missing = new Set(["[Content_Types].xml", mainPart])
  try {
    unzipSync(bytes, {
      filter({ name }) {
        missing.delete(name)
        return false
      }
    })
  } catch {
    // A damaged archive: nobody can open it.
    return false
  }
  return missing.size === 0
}
