import { isReactCanvasFolder } from "#shared/records/canvas/CanvasFolder.ts"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { getNormalizedCanvaCategory } from "#shared/records/canvas/getNormalizedCanvaCategory.ts"
import { getCanvaContent } from "../../../../documents/canvas-records/index.ts"
import { readTableStart } from "./readTableStart.ts"

/** What a card shows of a document. Null for what can only be seen beside the chat. */
export function getInlineMarkdown(canva: CanvasRecord): string | null {
  const { content, language = "" } = getCanvaContent(canva)
  switch (getNormalizedCanvaCategory(canva.type)) {
    case "text":
      return content
    case "table":
      return readTableStart(content)
    case "code":
      // A project has many files, and none of them says what it does.
      if (isReactCanvasFolder(canva.folder)) return null
      return content && wrapInFence(content, language)
    default:
      return null
  }
}

/** The fence is longer than any run of its sign in the code. */
function wrapInFence(code: string, language: string): string {
  const runs = code.match(/`{3,}/g) ?? []
  const longest = runs.reduce((length, run) => Math.max(length, run.length), 2)
  const fence = "`".repeat(longest + 1)
  return `${fence}${language}\n${code}\n${fence}`
}
