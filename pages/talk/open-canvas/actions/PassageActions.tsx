import { SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getHighlightActions } from "../../../documents/canvas-records/index.ts"
import type { QuotableSelection } from "../quotes/useQuoteCanvaSelection.ts"
import { listActions, useAskForChange } from "./useAskForChange.ts"

/** What the assistant can do with what is selected, at a press. */
export function PassageActions({ canva, readPlainContent, onResetSelection }: QuotableSelection) {
  const t = useTranslations("Chat.canvas.actions")
  const { canAsk, ask } = useAskForChange(canva)
  if (!canva) return null
  return listActions(getHighlightActions(canva.type)).map(({ id }) => (
    <SivoButton
      key={id}
      variant="ghost"
      size="sm"
      isDisabled={!canAsk}
      // A press must not take the selection away before it is read.
      onPointerDown={(event) => event.preventDefault()}
      onClick={() => {
        void ask(id, readPlainContent())
        onResetSelection()
      }}
    >
      {t(`${id}.passage_label`)}
    </SivoButton>
  ))
}
