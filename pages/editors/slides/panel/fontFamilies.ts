/** Those that a deck looks alike in everywhere: other programs have them, or they ship with the app. */
export const FONT_FAMILIES = [
  "Archivo",
  "Archivo Black",
  "Arial",
  "Arial Narrow",
  "Calibri",
  "Cambria",
  "Courier New",
  "DM Serif Display",
  "Georgia",
  "Inter",
  "Lato",
  "Montserrat",
  "Open Sans",
  "Oswald",
  "Playfair Display",
  "Poppins",
  "Raleway",
  "Roboto",
  "Source Code Pro",
  "Times New Roman"
]
