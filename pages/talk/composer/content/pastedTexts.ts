import { INLINE_ATOM_TRAILING_SPACE } from "./composerSchema.ts"
import type { EditorContent, EditorRun, PastedRun, TextRun } from "./EditorContent.ts"

/** From this many characters on a pasted text is folded, so that the message stays in view. */
export const FOLDED_TEXT_LENGTH = 5000

/** With more characters it always stays folded: the editor would stand still over it. */
export const MAX_UNFOLDED_TEXT_LENGTH = 200_000

export const isTyped = (run: EditorRun | undefined): run is TextRun =>
  run?.type === "text" && !run.isPasted

const isPasted = (run: EditorRun | undefined): boolean => run?.type === "text" && !isTyped(run)

/** Writes out the space that follows each pasted text: by it a message tells what was pasted. */
export const spacePastedTexts = (content: EditorContent): EditorContent =>
  content.flatMap((run, index): EditorRun[] => {
    if (isTyped(run) && isPasted(content[index - 1])) {
      return [{ type: "text", content: INLINE_ATOM_TRAILING_SPACE + run.content }]
    }
    return isPasted(run) && !isTyped(content[index + 1])
      ? [run, { type: "text", content: INLINE_ATOM_TRAILING_SPACE }]
      : [run]
  })

/** Without those spaces, which a document has by itself. */
export const unspacePastedTexts = (content: EditorContent): EditorContent =>
  content.map((run, index) =>
    isTyped(run) && isPasted(content[index - 1]) && isSpaced(run)
      ? { type: "text", content: run.content.slice(INLINE_ATOM_TRAILING_SPACE.length) }
      : run
  )

const isSpaced = ({ content }: { readonly content: string }): boolean =>
  content.startsWith(INLINE_ATOM_TRAILING_SPACE)

/**
 * Finds the pasted texts of a message, which keeps no mark of them. Two texts stand side by side only
 * where one was pasted: a long one, and the first where both are long.
 */
export function markPastedTexts(content: EditorContent): EditorContent {
  const marked = [...content]
  for (let index = marked.length - 1; index >= 0; index--) {
    const run = marked[index]!
    if (!isLongText(run)) continue
    const [before, after] = [marked[index - 1], marked[index + 1]]
    const wasPasted =
      after?.type === "text"
        ? isTyped(after)
        : before?.type === "text" && !(isLongText(before) && isSpaced(run))
    if (wasPasted) marked[index] = { type: "text", content: run.content, isPasted: true }
  }
  return marked
}

const isLongText = (run: EditorRun): run is TextRun | PastedRun =>
  run.type === "text" && run.content.length >= FOLDED_TEXT_LENGTH
