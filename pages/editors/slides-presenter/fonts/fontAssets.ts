import { PRESENTATION_FONT_FILES } from "#engines/presentation/index.ts"

/** Where they lie, by path from the project's root. */
const addresses = import.meta.glob<string>(
  [
    "../../../../node_modules/dejavu-fonts-ttf/ttf/DejaVuSans{,-Bold,-Oblique,-BoldOblique}.ttf",
    "../../../../node_modules/@expo-google-fonts/*/{400Regular,400Regular_Italic,700Bold,700Bold_Italic}/*.ttf"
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

/** The styles of a family, and what their names end with. */
export const FACE_VARIANTS = [
  { suffix: "", weight: "400", style: "normal" },
  { suffix: " Bold", weight: "700", style: "normal" },
  { suffix: " Italic", weight: "400", style: "italic" },
  { suffix: " Bold Italic", weight: "700", style: "italic" }
] as const
