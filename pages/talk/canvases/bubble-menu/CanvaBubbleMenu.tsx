import type { ReactNode } from "react"
import {
  IconQuote,
  SivoButton,
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { BubbleMenuEntries, BubbleMenuSeparator } from "../../../parts/markdown-editor/index.ts"
import { useQuoteCanvaSelection, type QuotableSelection } from "../quotes/useQuoteCanvaSelection.ts"

export interface CanvaBubbleMenuProps extends QuotableSelection {
  /** What is selected, as it lies on the page. Null closes the menu. */
  readonly anchor: { readonly getBoundingClientRect: () => DOMRect } | null
  /** Controls before the menu's own. A `BubbleMenuSeparator` parts them. */
  readonly children?: ReactNode
}

/** Stands above what is selected in a document, with what can be done with it. */
export function CanvaBubbleMenu({ anchor, children, ...selection }: CanvaBubbleMenuProps) {
  const t = useTranslations("Chat.canvas.selection")
  return (
    <SivoPopover open={anchor !== null}>
      {anchor && <SivoPopoverAnchor virtualRef={{ current: anchor }} />}
      <SivoPopoverContent
        role="toolbar"
        aria-label={t("name")}
        side="top"
        align="center"
        sideOffset={8}
        // The selection moves when the document is scrolled.
        updatePositionStrategy="always"
        onOpenAutoFocus={(event) => event.preventDefault()}
        onCloseAutoFocus={(event) => event.preventDefault()}
        onEscapeKeyDown={selection.onResetSelection}
        className="w-auto max-w-(--radix-popper-available-width) p-1"
      >
        <BubbleMenuEntries intensity="normal">
          {children}
          <BubbleMenuSeparator />
          <QuoteSelectionButton {...selection} />
        </BubbleMenuEntries>
      </SivoPopoverContent>
    </SivoPopover>
  )
}

interface QuoteSelectionButtonProps extends QuotableSelection {
  /** Among the signs of formats. */
  readonly isIconOnly?: boolean | undefined
}

/** Also for menus of editors, which bring their own frame. */
export function QuoteSelectionButton({
  isIconOnly = false,
  ...selection
}: QuoteSelectionButtonProps) {
  const t = useTranslations("Chat.canvas.selection")
  const quote = useQuoteCanvaSelection(selection)
  return (
    <SivoButton
      variant="ghost"
      size="sm"
      icon={IconQuote}
      {...(isIconOnly && { mode: "icon-only", "aria-label": t("quote"), title: t("quote") })}
      // A press must not take the selection away before it is read.
      onPointerDown={(event) => event.preventDefault()}
      onClick={quote}
    >
      {!isIconOnly && t("quote")}
    </SivoButton>
  )
}
