import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"

export interface CanvaContent {
  readonly content: string
  readonly language?: string | undefined
}

type Shown = Pick<CanvasRecord, "type" | "content" | "options">

/** Types that are always written in the same language. */
const languages: Readonly<Record<string, string>> = {
  "text/markdown": "markdown",
  "text/html": "html",
  "image/svg+xml": "xml",
  mermaid: "mermaid",
  react: "jsx"
}

/** What a document shows, without the fence that assistants like to put around it. */
export function getCanvaContent(canvas: Shown | null | undefined): CanvaContent {
  if (!canvas) return { content: "" }
  const { content, language } = extractLanguage(canvas.content)
  return { content, language: getCanvasLanguage(canvas.type, language, canvas.options) }
}

/** Takes the one fence that holds the whole text, and the language that it names. */
export function extractLanguage(text: string): CanvaContent {
  const content = text.trim()
  const lineEnd = content.indexOf("\n")
  const opening =
    lineEnd < 0 ? null : /^(`{3,}|~{3,})[ \t]*([\w+#.-]*)[ \t]*\r?$/.exec(content.slice(0, lineEnd))
  if (!opening) return { content }
  const [, fence = "", language] = opening
  const body = content.slice(lineEnd + 1)
  const closing = body.lastIndexOf("\n") + 1
  const isClosed = body.slice(closing).trim() === fence
  const inside = body.slice(0, closing)
  if (!isClosed || inside.trim() === "" || hasLineOf(inside, fence)) return { content }
  return { content: inside.trim(), ...(language && { language }) }
}

/** A fence inside means several blocks, of which none holds the whole text. */
const hasLineOf = (text: string, fence: string): boolean =>
  text.split("\n").some((line) => line.trim() === fence)

export function getCanvasLanguage(
  type: string,
  extractedLanguage: string | undefined,
  options: CanvasRecord["options"]
): string | undefined {
  if (Object.hasOwn(languages, type)) return languages[type]
  return type === "code" ? (options?.language ?? extractedLanguage) : undefined
}
