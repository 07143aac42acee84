import { initialBlockState, updateBlockState } from "./blockState.ts"
import { diffLines } from "./diffLines.ts"
import { processChangedChunk, splitLines } from "./processChangedChunk.ts"

export interface ComparedTexts {
  /** The earlier text. */
  readonly deletedContent: string
  readonly insertedContent: string
}

/** Both texts as one document, with markers around the lines that only one of them has. To be shown, never saved. */
export function createMarkdownDiff({ deletedContent, insertedContent }: ComparedTexts): string {
  let text = ""
  let state = initialBlockState
  for (const { type, lines } of diffLines(
    splitLines(deletedContent),
    splitLines(insertedContent)
  )) {
    if (type === "same") {
      text += lines.join("")
      state = lines.reduce((now, line) => updateBlockState(now, line.replace(/\n$/, "")), state)
      continue
    }
    const chunk = processChangedChunk(lines.join(""), type, state)
    // The last line of a text may have no end, and something follows it here.
    const isCut = type === "removed" && chunk.text !== "" && !chunk.text.endsWith("\n")
    text += chunk.text + (isCut ? "\n" : "")
    state = chunk.fenceState
  }
  return text
}
