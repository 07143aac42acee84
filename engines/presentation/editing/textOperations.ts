import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { parseTextHandleNodeId } from "../reading/text/textHandles.ts"
import { appendEdit } from "./edits/appendEdit.ts"
import { changeTextBody } from "./model/changeText.ts"

/** The run keeps its format, its link and its language. */
export function replaceTextRunPlainText(
  source: PptxSourceModel,
  handle: SourceHandle,
  text: string
): PptxSourceModel {
  const address = parseTextHandleNodeId(handle.nodeId)
  const changed = changeTextBody(source, handle, (textBody) => {
    const paragraph = textBody.paragraphs[address?.paragraphIndex ?? -1]
    const run = paragraph?.runs[address?.runIndex ?? -1]
    if (!paragraph || !run || run.text === text) return textBody
    const runs = paragraph.runs.with(address!.runIndex!, { ...run, text })
    const paragraphs = textBody.paragraphs.with(address!.paragraphIndex, { ...paragraph, runs })
    return { ...textBody, paragraphs }
  })
  return changed === source
    ? source
    : appendEdit(changed, { kind: "replaceTextRunPlainText", handle, text })
}
