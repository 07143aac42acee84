/** Sheets made so are not bound by the page's own policy for styles. */
export function parseStyle(css: string): CSSStyleSheet {
  const sheet = new CSSStyleSheet()
  sheet.replaceSync(css)
  return sheet
}
