/*
 * Replaces the text of one run: the handle leads to the run's element, whose `t` child receives
 * the new string.
 */
import { setChildText } from "../../../office-files/index.ts"
import type { TextEdits } from "../../editing/edits/textEdits.ts"
import { locateTextRun } from "../locateShape.ts"
import type { AppliersOf } from "./Applier.ts"

export const textAppliers: AppliersOf<TextEdits> = {
  replaceTextRunPlainText: (root, { handle, text }) =>
    setChildText(locateTextRun(root, handle), "t", text)
}
