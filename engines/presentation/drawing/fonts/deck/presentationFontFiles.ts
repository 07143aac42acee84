/** A font file that ships with the application for presentations. */
export interface PresentationFontFile {
  readonly family: string
  /** From the root of the project. Also the file's identity. */
  readonly path: string
  /** Of the face that is made from it: the family and the style. */
  readonly name: string
}

/** Every deck gets it: the family of Office's own font for many years. */
export const DEFAULT_FAMILY = "Carlito"

const FOUR_STYLES = {
  "": "400Regular",
  " Bold": "700Bold",
  " Italic": "400Regular_Italic",
  " Bold Italic": "700Bold_Italic"
}
const UPRIGHT = { "": "400Regular", " Bold": "700Bold" }
const REGULAR = { "": "400Regular" }

/** In the order in which families are named and faces handed out: earlier ones serve first. */
export const PRESENTATION_FONT_FILES: readonly PresentationFontFile[] = [
  ...googleFamily("Carlito", FOUR_STYLES),
  ...googleFamily("Liberation Sans", FOUR_STYLES, "Arimo"),
  ...googleFamily("Liberation Serif", FOUR_STYLES, "Tinos"),
  ...googleFamily("Liberation Mono", FOUR_STYLES, "Cousine"),
  ...googleFamily("Liberation Sans Narrow", FOUR_STYLES, "Archivo Narrow"),
  ...googleFamily("Caladea", FOUR_STYLES),
  ...googleFamily("Gelasio", FOUR_STYLES),
  ...googleFamily("Archivo", FOUR_STYLES),
  ...googleFamily("Archivo Black", REGULAR),
  ...googleFamily("DM Serif Display", { "": "400Regular", " Italic": "400Regular_Italic" }),
  ...googleFamily("Inter", FOUR_STYLES),
  ...googleFamily("Lato", FOUR_STYLES),
  ...googleFamily("Montserrat", FOUR_STYLES),
  ...googleFamily("Open Sans", FOUR_STYLES),
  ...googleFamily("Oswald", UPRIGHT),
  ...googleFamily("Playfair Display", FOUR_STYLES),
  ...googleFamily("Poppins", FOUR_STYLES),
  ...googleFamily("Raleway", FOUR_STYLES),
  ...googleFamily("Roboto", FOUR_STYLES),
  ...googleFamily("Source Code Pro", FOUR_STYLES),
  // Last, for it has the most characters and draws what the others lack.
  ...family("DejaVu Sans", {
    "": "node_modules/dejavu-fonts-ttf/ttf/DejaVuSans.ttf",
    " Bold": "node_modules/dejavu-fonts-ttf/ttf/DejaVuSans-Bold.ttf",
    " Italic": "node_modules/dejavu-fonts-ttf/ttf/DejaVuSans-Oblique.ttf",
    " Bold Italic": "node_modules/dejavu-fonts-ttf/ttf/DejaVuSans-BoldOblique.ttf"
  })
]

/** Some families are published under another name, which their files have, too. */
function googleFamily(
  name: string,
  styles: Readonly<Record<string, string>>,
  publishedName = name
) {
  const folder = publishedName.toLowerCase().replaceAll(" ", "-")
  const stem = publishedName.replaceAll(" ", "")
  return family(
    name,
    mapValues(
      styles,
      (style) => `node_modules/@expo-google-fonts/${folder}/${style}/${stem}_${style}.ttf`
    )
  )
}

function family(name: string, paths: Readonly<Record<string, string>>) {
  return Object.entries(paths).map(([suffix, path]) => ({
    family: name,
    path,
    name: name + suffix
  }))
}

function mapValues(record: Readonly<Record<string, string>>, change: (value: string) => string) {
  return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, change(value)]))
}
