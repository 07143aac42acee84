/*
 * Shows the alert for a workbook that was changed in two places and passes its answers on. Which
 * of the two is on show is held by the caller, through shown and onShow, while the final choice
 * goes straight to the draft. Only the download is worked out here, from the person's own record
 * or from that record with the other saved text applied.
 */
import { useState } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getExportTypes, useExportCanva } from "../../../documents/canvas-export/index.ts"
import { printText } from "../../../parts/printed-text/index.ts"
import { ChangedFileAlert, type ChosenText } from "../../../parts/saving/index.ts"
import type { SavedText, TextDraft } from "../../../service/text-drafts/index.ts"
import { applyEditedText } from "../drafts/editedText.ts"

interface SpreadsheetConflictProps {
  /** With the person's own workbook. */
  readonly canva: CanvasRecord
  readonly draft: TextDraft
  readonly other: SavedText
  readonly shown: ChosenText
  readonly onShow: (workbook: ChosenText) => void
}

/** Two have changed a workbook: its user sees both, and chooses. */
export function SpreadsheetConflict({
  canva,
  draft,
  other,
  shown,
  onShow
}: SpreadsheetConflictProps) {
  const t = useTranslations("Chat.canvas.panel")
  const { exportCanva } = useExportCanva({ chatId: canva.chatId }, printText)
  // Taken once, at the first render, so the time given for the person's own changes stays put
  // while the alert is open.
  const [since] = useState(() => new Date())
  const download = (whose: ChosenText): void => {
    const [xlsx] = getExportTypes({ canvaType: canva.type })
    const workbook =
      whose === "mine" ? canva : { ...canva, ...applyEditedText(canva, other.content) }
    // An empty title counts as missing here, so the file is then named after the translated word
    // for untitled.
    const title = t(`conflict.${whose}_file`, { title: canva.title || t("untitled") })
    if (xlsx) void exportCanva({ ...workbook, title }, xlsx)
  }
  return (
    <ChangedFileAlert
      className="m-2"
      changedAt={{ mine: since, theirs: other.updatedAt }}
      shown={shown}
      onShow={onShow}
      onDownload={download}
      onChoose={draft.choose}
    />
  )
}
