import type { RefObject } from "react"
import { IconOpeningQuotationMark, SivoButton } from "../../../base/design-system/index.ts"
import { PassagePopover, useSelectedPassage } from "../../../talk/passages/index.ts"
import { useThreadHost } from "../view/ThreadHost.ts"
import { messageOfQuotable, QUOTABLE } from "./quoteHostOf.tsx"

/** Offers to quote what is selected in a message. */
export function QuoteMenu({ frame }: { readonly frame: RefObject<HTMLElement | null> }) {
  const { copy, writing } = useThreadHost()
  const selected = useSelectedPassage(frame, QUOTABLE)
  if (!selected) return null
  const { selectionRoot, passage } = selected
  /** By then the cursor may be in the composer, and has to stay there. */
  const unselect = (): void => {
    const selection = getSelection()
    if (selection && selectionRoot.contains(selection.anchorNode)) selection.removeAllRanges()
  }
  const quote = (): void => {
    writing.quotes.quoteMessage(messageOfQuotable(selectionRoot), passage.selectedText)
    unselect()
  }
  return (
    <PassagePopover selected={selected} onClose={unselect}>
      <SivoButton
        variant="secondary"
        icon={IconOpeningQuotationMark}
        // A press must not take the selection away before it is read.
        onPointerDown={(event) => event.preventDefault()}
        onClick={quote}
      >
        {copy.quote}
      </SivoButton>
    </PassagePopover>
  )
}
