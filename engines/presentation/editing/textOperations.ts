import { setChildText } from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import type { SourceHandle } from "../reading/origin/SourceHandle.ts"
import { locateTextRun } from "../writing/locate.ts"
import { changePart } from "./changeDeck.ts"

/** The run keeps its format, its link and its language. */
export const replaceTextRunPlainText = (
  source: PptxSourceModel,
  handle: SourceHandle,
  text: string
): PptxSourceModel =>
  changePart(source, handle.partPath, (root) =>
    setChildText(locateTextRun(root, handle), "t", text)
  )
