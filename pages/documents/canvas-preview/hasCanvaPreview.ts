const typesWithPreview: ReadonlySet<string> = new Set([
  "image/svg+xml",
  "mermaid",
  "react",
  "text/html"
])

/** Whether a document of this type looks like something else than its text. */
export const hasCanvaPreview = (type: string): boolean => typesWithPreview.has(type)
