/*
 * Draws a chip of a sent message as a button with a card. The bot's name, the words and the ways
 * to open things come from the thread's host. openerOf picks the way for this chip, and where it
 * gives null the card shows the source as plain text.
 */
import { SivoPopover, SivoPopoverTrigger } from "../../../base/design-system/index.ts"
import { useThreadHost, type ThreadHost } from "../view/ThreadHost.ts"
import { ChipCard } from "./ChipCard.tsx"
import { ChipLabel, chipLabelClasses } from "./ChipLabel.tsx"
import type { ChipSource } from "./ChipSource.ts"
import { chipName } from "./chipWords.ts"

/** A chip in a message that was sent. */
export function MessageChip({ chip }: { readonly chip: ChipSource }) {
  const host = useThreadHost()
  const { botName, copy } = host
  return (
    <SivoPopover>
      <SivoPopoverTrigger asChild>
        <button
          type="button"
          aria-label={chipName(chip, botName, copy)}
          className={chipLabelClasses}
        >
          <ChipLabel chip={chip} />
        </button>
      </SivoPopoverTrigger>
      <ChipCard chip={chip} speakerName={botName} copy={copy} onOpen={openerOf(chip, host)} />
    </SivoPopover>
  )
}

/** Leads to what a chip stands for. Null where there is no way. */
function openerOf(
  chip: ChipSource,
  { onOpenDocument, showMessage }: Pick<ThreadHost, "onOpenDocument" | "showMessage">
): (() => void) | null {
  if (chip.kind === "file") return null
  if (chip.kind === "quote" && "message" in chip.note) {
    const { id } = chip.note.message
    // A quoted message can lack an id, and then there is nothing to scroll to or show.
    return id === undefined ? null : () => showMessage(id)
  }
  // A quote from a document and a document chip both lead to a path. The host may have no way to
  // open documents, which also gives null.
  const path = chip.kind === "quote" && "path" in chip.note ? chip.note.path : null
  const document = chip.kind === "document" ? chip.path : path
  return document !== null && onOpenDocument ? () => onOpenDocument(document) : null
}
