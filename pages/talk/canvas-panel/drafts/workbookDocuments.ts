import { getSpreadsheetWorkbookBase64 } from "../../../documents/canvas-records/index.ts"
import type { UnsavedEdits, WorkbookDocument } from "../../../editors/workbook/index.ts"
import type { Entries } from "../../../service/kept/index.ts"
import { extractProcedureErrorDetails } from "../../../service/query/index.ts"
import type { KeptTexts, TextDraft } from "../../../service/text-drafts/index.ts"
import { showCanvaDraft } from "./canvaDrafts.ts"

interface KeptWorkbook {
  /** Both null for a temporary chat: nothing of it may stay on the disk. */
  readonly texts: KeptTexts | null
  readonly edits: Entries<UnsavedEdits> | null
}

/** Lets the editor of workbooks write into the draft of a document. `place` is that of the draft, as JSON. */
export function createWorkbookDocument(
  place: string,
  draft: TextDraft,
  { texts, edits: entries }: KeptWorkbook
): WorkbookDocument {
  return {
    place,
    show: () => showCanvaDraft(draft),
    async readLeft() {
      // By then the draft has what it has kept itself: the edits came after that.
      await texts?.whenLoaded()
      await entries?.whenLoaded()
      return { workbookBase64: draft.getState().content, edits: entries?.read(place) ?? null }
    },
    keep(edits) {
      if (edits) entries?.write(place, edits)
      else entries?.forget(place)
    },
    async persist(changed, edited) {
      draft.change(
        getSpreadsheetWorkbookBase64(changed) ?? "",
        getSpreadsheetWorkbookBase64(edited)
      )
      if (await draft.flush()) return null
      const { status, error } = draft.getState()
      if (status === "conflict") return { reason: "superseded" }
      const code = extractProcedureErrorDetails(error)?.code ?? "unreachable"
      return status === "error" ? { reason: "failed", code } : null
    }
  }
}
