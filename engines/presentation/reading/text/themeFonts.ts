/** The names under which texts ask for the theme's fonts of one collection. */
export function themeFonts(collection: "major" | "minor") {
  const prefix = collection === "major" ? "+mj" : "+mn"
  return { typeface: `${prefix}-lt`, typefaceEa: `${prefix}-ea`, typefaceCs: `${prefix}-cs` }
}
