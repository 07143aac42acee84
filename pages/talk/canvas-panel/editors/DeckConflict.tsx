/*
 * Puts the alert for a deck changed by two people above its slides, with a download and a choice
 * for each side. What is looked at belongs to the parent, through `shown` and `onShow`; the choice
 * itself goes to the deck's draft, which settles the conflict.
 */
import { useSyncExternalStore } from "react"
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getExportTypes, useExportCanva } from "../../../documents/canvas-export/index.ts"
import type { DeckDraft } from "../../../editors/slides/index.ts"
import { printText } from "../../../parts/printed-text/index.ts"
import { ChangedFileAlert, type ChosenText } from "../../../parts/saving/index.ts"

export interface DeckConflictProps {
  readonly canva: CanvasRecord
  readonly deck: DeckDraft
  /** What somebody else has made of it. */
  readonly other: DeckDraft
  readonly shown: ChosenText
  readonly onShow: (deck: ChosenText) => void
}

/** Two have changed a deck: its user sees both, and chooses. */
export function DeckConflict({ canva, deck, other, shown, onShow }: DeckConflictProps) {
  const t = useTranslations("Chat.canvas.panel")
  // The result is dropped on purpose: the subscription renders again when the other deck changes,
  // since `other.saved` is read below without a hook.
  useSyncExternalStore(other.subscribe, other.getState)
  const { chatId, title } = canva
  // One export per side, because each is bound to the deck whose file it reads.
  const { exportCanva: exportMine } = useExportCanva({ chatId, readDeck: deck.readFile }, printText)
  const { exportCanva: exportOther } = useExportCanva(
    { chatId, readDeck: other.readFile },
    printText
  )
  // Takes the first export type for the document and does nothing if there is none. The title
  // names the side, so that the two files can be told apart; a deck without a title counts as
  // "untitled".
  const download = (whose: ChosenText): void => {
    const [pptx] = getExportTypes({ canvaType: canva.type })
    const exportCanva = whose === "mine" ? exportMine : exportOther
    const name = t(`conflict.${whose}_file`, { title: title || t("untitled") })
    if (pptx) void exportCanva({ ...canva, title: name }, pptx)
  }
  // Catches a rejected choice here, as the caller drops the promise and the user would otherwise
  // hear nothing of it.
  const choose = async (whose: ChosenText): Promise<void> => {
    try {
      await deck.choose(whose)
    } catch {
      toast.error(t("deck_unread"))
    }
  }
  return (
    <ChangedFileAlert
      className="m-2"
      changedAt={{ mine: new Date(deck.changedAt), theirs: other.saved?.updatedAt }}
      shown={shown}
      onShow={onShow}
      onDownload={download}
      onChoose={(whose) => void choose(whose)}
    />
  )
}
