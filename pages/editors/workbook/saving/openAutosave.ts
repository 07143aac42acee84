import { Drafts } from "../../../service/text-drafts/index.ts"
import type { SpreadsheetFile } from "../reading/SpreadsheetFile.ts"
import { SpreadsheetAutosave, type SpreadsheetAutosaveServices } from "./SpreadsheetAutosave.ts"
import type { LeftEdits } from "./unsavedEdits.ts"

/** Where a workbook is stored. */
export interface WorkbookDocument extends Pick<SpreadsheetAutosaveServices, "keep" | "persist"> {
  /** One for all states of its text. */
  readonly place: string
  /** Nothing of it may be forgotten until the answer is called. */
  readonly show: () => () => void
  readonly readLeft: () => Promise<LeftEdits>
}

/** Those that somebody looks at, and those whose edits are in no file yet: whoever comes back goes on with them. */
const autosaves = new Drafts<SpreadsheetAutosave>()

export const openAutosave = (
  file: SpreadsheetFile,
  { place, readLeft, keep, persist }: WorkbookDocument,
  onReport: SpreadsheetAutosaveServices["onReport"]
): SpreadsheetAutosave =>
  autosaves.open(place, () => {
    const autosave = new SpreadsheetAutosave(file, { keep, persist, onReport })
    autosave.restore(readLeft())
    return autosave
  })

/** Gives the function that ends it. The document stays until it has all edits. */
export function showAutosave(
  autosave: SpreadsheetAutosave,
  document: Pick<WorkbookDocument, "show">
): () => void {
  const leave = autosaves.show(autosave)
  const leaveDocument = document.show()
  const end = async (): Promise<void> => {
    leave()
    await autosave.settle()
    leaveDocument()
  }
  // The grid goes after its viewer, and tells its last edits then.
  return () => queueMicrotask(() => void end())
}

/** Writes edits of an earlier page into a workbook that nobody looks at. */
export async function saveLeftEdits(
  file: SpreadsheetFile,
  document: WorkbookDocument
): Promise<void> {
  const autosave = openAutosave(file, document, () => {})
  const leave = showAutosave(autosave, document)
  await autosave.settle()
  leave()
}
