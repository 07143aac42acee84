/** The library that reads PDF files, and its viewer. */
export async function loadPdfLibrary() {
  const library = await import("pdfjs-dist")
  // The viewer takes the library from here.
  Object.assign(globalThis, { pdfjsLib: library })
  return { ...library, ...(await import("pdfjs-dist/web/pdf_viewer.mjs")) }
}

export type PdfLibrary = Awaited<ReturnType<typeof loadPdfLibrary>>
