let lastKey = 0
const sheets = new Map<string, CSSStyleSheet>()

/** Constructed sheets need no leave of the document's policy and leave no trace in its markup. */
export function insertStyleSheet(css: string): string {
  const key = String(++lastKey)
  const sheet = new CSSStyleSheet()
  sheet.replaceSync(css)
  document.adoptedStyleSheets.push(sheet)
  sheets.set(key, sheet)
  return key
}

export function removeStyleSheet(key: string): void {
  const sheet = sheets.get(key)
  document.adoptedStyleSheets = document.adoptedStyleSheets.filter((other) => other !== sheet)
  sheets.delete(key)
}
