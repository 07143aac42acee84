import { PARAGRAPH_BREAK } from "#shared/records/presentations/intents/textIntents.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import type {
  ParagraphState,
  RunState,
  SlideState
} from "#shared/records/presentations/PresentationState.ts"

/** A paragraph that is typed into, or several of one element that are edited as one text. */
export interface EditedParagraph {
  /** Of the first one. */
  readonly target: IntentOf<"text.replaceRuns">["target"]
  readonly paragraphs: readonly ParagraphState[]
  readonly text: string
  /** Those of all paragraphs, and the break between two of them as a run of its own. */
  readonly runs: readonly RunState[]
}

/** The paragraphs follow on each other in their element. */
export function joinParagraphs(
  { slideId, slideNumber }: Pick<SlideState, "slideId" | "slideNumber">,
  paragraphs: readonly [ParagraphState, ...ParagraphState[]]
): EditedParagraph {
  const runs: RunState[] = []
  let text = ""
  for (const [place, paragraph] of paragraphs.entries()) {
    if (place > 0) {
      const { computed } = runs.at(-1) ?? paragraph.runs[0] ?? { computed: unknownFormat }
      runs.push({ text: PARAGRAPH_BREAK, start: text.length, computed })
      text += PARAGRAPH_BREAK
    }
    const start = text.length
    for (const run of paragraph.runs) runs.push({ ...run, start: start + run.start })
    text += paragraph.text
  }
  const target = { slideId, slideNumber, ...paragraphs[0].target }
  return { target, paragraphs, text, runs }
}

/** Of a text without any run. */
export const unknownFormat: RunState["computed"] = {
  bold: false,
  italic: false,
  underline: false,
  color: null,
  fontSize: null,
  typeface: null
}

/** Its place in its element. */
export const paragraphIndexOf = ({ target: { paragraphId } }: Pick<ParagraphState, "target">) =>
  Number(paragraphId.slice(paragraphId.lastIndexOf(":") + 1))
