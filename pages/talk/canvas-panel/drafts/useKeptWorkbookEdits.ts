/*
 * Gives a workbook editor a way to read, write and forget its unsaved edits, stored under the
 * place of the document's draft.
 */
import { useMemo } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { VISIBILITIES } from "#shared/records/chat/index.ts"
import type { KeptEdits } from "../../../editors/workbook/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useTalkHost } from "../../host/index.ts"
import { getDraftPlace } from "./canvaDrafts.ts"
import { keptWorkbookEdits } from "./keptCanvases.ts"

/** What was typed into a workbook just before a page ended. Null in a temporary chat. */
export function useKeptWorkbookEdits(canva: CanvasRecord): KeptEdits | null {
  const entries = keptWorkbookEdits(useAuthenticatedSession().session)
  const { conversation } = useTalkHost()
  const isTemporary = conversation.messages[0]?.visibility === VISIBILITIES.INCOGNITO
  // A correction of version 2 of "a" in chat "c" gets ["c","a",2], just like that version itself.
  // As a string it also keeps the memo steady when `canva` is a new object.
  const name = JSON.stringify(getDraftPlace(canva))
  return useMemo(
    () =>
      isTemporary
        ? null
        : {
            async read() {
              await entries.whenLoaded()
              return entries.read(name) ?? null
            },
            // Null edits remove the entry.
            write: (edits) => (edits ? entries.write(name, edits) : entries.forget(name))
          },
    [entries, isTemporary, name]
  )
}
