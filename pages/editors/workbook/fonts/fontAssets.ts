import { PRESENTATION_FONT_FILES } from "#engines/presentation/index.ts"

/** Where the two families lie that workbooks are drawn with, by path from the project's root. */
const addresses = import.meta.glob<string>(
  [
    "../../../../node_modules/@expo-google-fonts/arimo/{400Regular,400Regular_Italic,700Bold,700Bold_Italic}/*.ttf",
    "../../../../node_modules/@expo-google-fonts/carlito/{400Regular,400Regular_Italic,700Bold,700Bold_Italic}/*.ttf"
  ],
  { query: "?url", import: "default", eager: true, exhaustive: true }
)

interface FontAsset {
  /** The family and the style. */
  readonly name: string
  readonly url: string
}

/** Font files that ship with the app, under the names that slides know them by. */
export const PRESENTATION_FONT_ASSETS: readonly FontAsset[] = PRESENTATION_FONT_FILES.flatMap(
  ({ name, path }) => {
    const url = addresses[`../../../../${path}`]
    return url ? [{ name, url }] : []
  }
)
