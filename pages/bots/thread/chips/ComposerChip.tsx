/*
 * Draws a chip inside the composer's editor, which gets the component through botChips. The chip
 * is read from the node's attributes on each render and then feeds the label, the spoken name and
 * the card. Only whether the card is open is state here. The chip itself belongs to the editor's
 * document, so it is taken out by a transaction.
 */
import { useState } from "react"
import {
  cn,
  SivoButton,
  SivoPopover,
  SivoPopoverTrigger
} from "../../../base/design-system/index.ts"
import type { InlineView } from "../../../editors/rich-text/index.ts"
import { slashAttrsOf } from "../../../talk/composer/index.ts"
import { ENGAGED_ATTRIBUTE } from "../../documents/index.ts"
import { useChonkNames } from "../../faces/index.ts"
import { useBotId } from "../../procedures/index.ts"
import { useThreadCopy } from "../words/useThreadCopy.ts"
import { ChipCard } from "./ChipCard.tsx"
import { removeChip } from "./chipEditing.ts"
import { ChipLabel, chipLabelClasses } from "./ChipLabel.tsx"
import { chipName } from "./chipWords.ts"
import { chipOfAttrs, isChipAttrs } from "./composerContent.ts"

function ComposerChip({ view }: { readonly view: InlineView }) {
  const copy = useThreadCopy()
  const speakerName = useChonkNames().get(useBotId()) ?? copy.anotherKivet
  const [isOpen, setIsOpen] = useState(false)
  const chip = chipOfAttrs(slashAttrsOf(view.node))
  // Attributes that give no chip are shown as their plain label. This return stands after the
  // hooks, which must run in the same order on each render.
  if (!chip) return slashAttrsOf(view.node).selectedLabel
  // Whoever writes about a passage still reads it: its document waits with another version.
  const quotedPath = chip.kind === "quote" && "path" in chip.note ? chip.note.path : null
  // The position is asked for at the click, since typing may have moved the chip. It is undefined
  // when the node has left the document, and then nothing is dispatched. The focus goes back to
  // the editor either way, so that writing can go on.
  const remove = (): void => {
    const pos = view.getPos()
    setIsOpen(false)
    if (pos !== undefined) view.view.dispatch(removeChip(view.view.state, pos))
    view.view.focus()
  }
  return (
    <SivoPopover open={isOpen} onOpenChange={setIsOpen}>
      <SivoPopoverTrigger asChild>
        <button
          type="button"
          // The arrow keys lead past it, and Backspace takes it out.
          tabIndex={-1}
          aria-label={chipName(chip, speakerName, copy)}
          {...(quotedPath !== null && { [ENGAGED_ATTRIBUTE]: quotedPath })}
          className={cn(chipLabelClasses, view.isSelected && "ring-2 ring-focus")}
        >
          <ChipLabel chip={chip} />
        </button>
      </SivoPopoverTrigger>
      <ChipCard chip={chip} speakerName={speakerName} copy={copy}>
        <SivoButton size="xs" variant="secondary" onClick={remove}>
          {copy.chip.remove}
        </SivoButton>
      </ChipCard>
    </SivoPopover>
  )
}

/** For the editor of a composer that writes to a bot. */
export const botChips = { SlashNode: ComposerChip, ownsSlashNode: isChipAttrs }
