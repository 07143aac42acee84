import { createPresentationFontLoader, provideFontModules } from "#engines/presentation/index.ts"

/** Where the fonts for slides lie, and what measures and cuts them, by path from the project's root. */
const addresses = import.meta.glob(
  [
    "../../node_modules/dejavu-fonts-ttf/ttf/DejaVuSans{,-Bold,-Oblique,-BoldOblique}.ttf",
    "../../node_modules/@expo-google-fonts/*/{400Regular,400Regular_Italic,700Bold,700Bold_Italic}/*.ttf",
    "../../node_modules/harfbuzzjs/dist/*.wasm"
  ],
  { query: "?url", import: "default", eager: true, exhaustive: true }
)

/** The faces of shipped families. Each file is read once a worker. */
export const loadPresentationFonts = createPresentationFontLoader(({ path }) => readBytes(path))

/** Text is measured with these from then on. */
export function provideShippedFontModules(): void {
  provideFontModules({
    shaper: () => readBytes("node_modules/harfbuzzjs/dist/harfbuzz.wasm"),
    subsetter: () => readBytes("node_modules/harfbuzzjs/dist/harfbuzz-subset.wasm")
  })
}

async function readBytes(path: string): Promise<ArrayBuffer> {
  const address = addresses[`../../${path}`]
  const response = address && (await fetch(address))
  if (!response || !response.ok) throw new Error(`Font file missing: ${path}`)
  return response.arrayBuffer()
}
