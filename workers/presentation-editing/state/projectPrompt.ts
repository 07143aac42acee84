/*
 * Says what an empty placeholder asks for: the kind of content, the template's own words if it has
 * any, and the letters to show them in. The type decides first, then whether the shape is really
 * empty, and only then is the matching layout shape read.
 */
import {
  type ComputedElement,
  holdsMoreThanText,
  shippedFamilyFor
} from "#engines/presentation/index.ts"
import type { PlaceholderPrompt } from "#shared/records/presentations/PresentationState.ts"
import { USUAL_TEXT } from "./projectText.ts"

/** By what files call them. Dates, footers and numbers ask for nothing. */
const ASKING: ReadonlyMap<string | undefined, PlaceholderPrompt["content"]> = new Map([
  ["title", "title"],
  ["ctrTitle", "title"],
  ["subTitle", "subTitle"],
  ["body", "text"],
  ["obj", "text"],
  [undefined, "text"],
  ["pic", "picture"],
  ["clipArt", "picture"],
  ["tbl", "table"],
  ["chart", "chart"],
  ["dgm", "diagram"],
  ["media", "media"]
])

/** Undefined for all but empty placeholders. */
export function projectPrompt(element: ComputedElement): PlaceholderPrompt | undefined {
  if (element.kind !== "shape" || !element.placeholder) return undefined
  const paragraphs = element.textBody?.paragraphs ?? []
  const content = ASKING.get(element.placeholder.type)
  // Also true without any paragraphs, as for a shape with no text body.
  const isEmpty = paragraphs.every(({ runs }) => runs.length === 0)
  if (!content || !isEmpty || holdsMoreThanText(element.sourceNode)) return undefined
  const template = element.placeholderMatch?.layoutNode
  // Without a custom prompt the text is null, even when the layout's placeholder holds words.
  const isOwn = template?.kind === "shape" && template.placeholder?.hasCustomPrompt === true
  const lines = isOwn ? (template.textBody?.paragraphs ?? []) : []
  // Runs are joined without a gap and paragraphs by a line break: "Add " and "title", then "here",
  // give "Add title\nhere".
  const text = lines.map(({ runs }) => runs.map((run) => run.text).join("")).join("\n")
  const {
    bold = false,
    italic = false,
    typeface = USUAL_TEXT.typeface
  } = paragraphs[0]?.emptyProperties ?? {}
  return {
    content,
    text: text === "" ? null : text,
    letters: { bold, italic, typeface: shippedFamilyFor(typeface) ?? null }
  }
}
