/** Modules, character maps and standard fonts, without which some pages stay empty. */
const addresses = import.meta.glob<string>(
  [
    "../../../../node_modules/pdfjs-dist/wasm/{jbig2,openjpeg,qcms_bg}.wasm",
    "../../../../node_modules/pdfjs-dist/cmaps/*.bcmap",
    "../../../../node_modules/pdfjs-dist/standard_fonts/*.{pfb,ttf}"
  ],
  // The page's policy loads files only, not what is written into a script.
  { query: "?url&no-inline", import: "default", eager: true, exhaustive: true }
)
const addressesByName = new Map(
  Object.entries(addresses).map(([path, address]) => [
    path.slice(path.lastIndexOf("/") + 1),
    address
  ])
)

/** Gives the PDF library what ships with the app. */
export class BundledWasmFactory {
  async fetch({ filename }: { readonly filename: string }): Promise<Uint8Array> {
    const address = addressesByName.get(filename)
    if (address === undefined) throw new Error(`No file for PDFs has the name ${filename}`)
    const response = await fetch(address)
    if (!response.ok) {
      throw new Error(`${filename} can't be read from ${address}: ${response.status}`)
    }
    return new Uint8Array(await response.arrayBuffer())
  }
}
