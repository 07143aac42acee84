import {
  type EditorCommand,
  firstDirection,
  type PptxSourceModel,
  type SourceHandle,
  type TextBody
} from "#engines/presentation/index.ts"
import { drawnParagraphs } from "./formatText.ts"

/**
 * A paragraph reads from left to right unless its file says otherwise, and then the full stop of an Arabic sentence
 * stands before it. So whoever begins to write from the right says that to the file. Texts that began so already
 * stay as their authors set them.
 */
export function turnToRight(
  document: PptxSourceModel,
  paragraphs: TextBody["paragraphs"],
  text: string
): readonly EditorCommand[] {
  const before = paragraphs.flatMap(({ runs }) => runs.map((run) => run.text)).join("")
  if (firstDirection(text) !== "R" || firstDirection(before) === "R") return []
  const handles = paragraphs.flatMap(({ handle }) => handle ?? [])
  const drawn = drawnParagraphs(document, handles)
  const turn = (handle: SourceHandle) => {
    const { rightToLeft = false, align = "left" } = drawn.get(handle.nodeId)?.properties ?? {}
    if (rightToLeft) return []
    // Sides are those of the slide, whichever way a text runs.
    return { handle, rightToLeft: true, ...(align === "left" && { align: "right" as const }) }
  }
  const turned = handles.flatMap(turn)
  return turned.length === 0 ? [] : [{ kind: "formatParagraphs", paragraphs: turned }]
}
