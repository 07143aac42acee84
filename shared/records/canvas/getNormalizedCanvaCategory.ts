/** What a document is to people: programs, pages and drawings are all code. */
export type CanvaCategory = "table" | "spreadsheet" | "presentation" | "text" | "slides" | "code"

const categories: Readonly<Record<string, CanvaCategory>> = {
  table: "table",
  spreadsheet: "spreadsheet",
  presentation: "presentation",
  "text/markdown": "text",
  slides: "slides",
  code: "code",
  react: "code",
  mermaid: "code",
  "text/html": "code",
  "image/svg+xml": "code"
}

/** Undefined for a type that came later than this app. */
export const getNormalizedCanvaCategory = (
  type: string | null | undefined
): CanvaCategory | undefined =>
  type && Object.hasOwn(categories, type) ? categories[type] : undefined
