const THEME_ID = "page-kit-theme"

const INPUT_STYLESHEET = `
@import "${THEME_ID}" reference;
@import "page-kit-utilities" layer(utilities);
`

/**
 * All the styles that a page needs to stand alone: those of every page, and of the utility classes only those
 * that stand in its markup.
 */
export async function pageKitCss(html: string): Promise<string> {
  const [{ compile }, { baseStylesheet, themeStylesheet }] = await Promise.all([
    import("tailwindcss"),
    import("./pageKitStylesheets.ts")
  ])
  // Each page has its own: a compiler remembers the classes of the last one.
  const compiler = await compile(INPUT_STYLESHEET, {
    loadStylesheet: async (id) => ({
      path: id,
      base: "",
      content: id === THEME_ID ? themeStylesheet : "@tailwind utilities;"
    })
  })
  return `${baseStylesheet}\n${compiler.build(findCandidates(html))}`
}

/** Every word may be a class. The compiler leaves out those that are none. */
function findCandidates(html: string): string[] {
  return [...new Set(html.split(/[\s"'`;{}\\]+/))]
}
