/*
 * Shows the content of a canvas in one of three ways: through the preview for delimited tables, as
 * a code snippet or as markdown. For a table the first character of the content decides, for other
 * types the type alone.
 */
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { SivoCodeSnippet, toCodeSnippetLanguage } from "../../base/design-system/index.ts"
import { getCanvaContent } from "../../documents/canvas-records/index.ts"
import { SivoQuorvelMarkdown } from "../../parts/markdown/index.ts"
import { choosePreview } from "../../parts/previews/index.ts"

/** What a document says, whatever language that is. */
export function SharedCanvaText({ canvas }: { readonly canvas: CanvasRecord }) {
  const { content, language } = getCanvaContent(canvas)
  // Assistants write tables as markdown, too.
  const isDelimited = canvas.type === "table" && !content.startsWith("|")
  const table = isDelimited ? choosePreview("table.csv") : null
  // The content "a,b" goes to this preview and "|a|b|" to the markdown below. A delimited table
  // also ends up there if the chosen preview doesn't read text.
  if (table?.reads === "text") return <table.Rendered path="table.csv" text={content} />
  const isCode = canvas.type !== "text/markdown" && canvas.type !== "table"
  return (
    <div className="min-h-0 flex-1 overflow-auto pb-8">
      {isCode ? (
        <SivoCodeSnippet code={content} language={language && toCodeSnippetLanguage(language)} />
      ) : (
        <SivoQuorvelMarkdown className="mx-auto max-w-3xl">{content}</SivoQuorvelMarkdown>
      )}
    </div>
  )
}
