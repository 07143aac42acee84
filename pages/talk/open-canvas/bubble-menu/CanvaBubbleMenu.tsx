import { useState, type ReactNode } from "react"
import {
  IconQuote,
  SivoButton,
  SivoPopover,
  SivoPopoverAnchor,
  SivoPopoverContent
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { BubbleMenuEntries, BubbleMenuSeparator } from "../../../editors/markdown-editor/index.ts"
import { PassageActions } from "../actions/PassageActions.tsx"
import { useQuoteCanvaSelection, type QuotableSelection } from "../quotes/useQuoteCanvaSelection.ts"
import { useTabIntoMenu } from "./useTabIntoMenu.ts"

export interface SelectionAnchor {
  readonly getBoundingClientRect: () => DOMRect
  /** Around the selection. A tab leads from there into the menu, unless the editor has used the key up. */
  readonly contextElement?: HTMLElement | undefined
}

export interface CanvaBubbleMenuProps extends QuotableSelection {
  /** What is selected, as it lies on the page. Null closes the menu. */
  readonly anchor: SelectionAnchor | null
  /** Controls before the menu's own. A `BubbleMenuSeparator` parts them. */
  readonly children?: ReactNode
}

/** Stands above what is selected in a document, with what can be done with it. */
export function CanvaBubbleMenu(props: CanvaBubbleMenuProps) {
  const t = useTranslations("Chat.canvas.selection")
  // Editors that lose the focus to the menu may say that nothing is selected any more.
  const [entered, setEntered] = useState<CanvaBubbleMenuProps | null>(null)
  const { anchor, children, ...quotable } = entered ?? props
  const { menuRef, leave, followTab } = useTabIntoMenu(props.anchor?.contextElement, () =>
    setEntered(props)
  )
  const selection: QuotableSelection = {
    ...quotable,
    onResetSelection() {
      if (entered) leave()
      quotable.onResetSelection()
    }
  }
  return (
    <SivoPopover open={anchor !== null}>
      {anchor && <SivoPopoverAnchor virtualRef={{ current: anchor }} />}
      <SivoPopoverContent
        ref={menuRef}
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
        onBlur={({ currentTarget, relatedTarget }) => {
          if (!currentTarget.contains(relatedTarget)) setEntered(null)
        }}
        className="w-auto max-w-(--radix-popper-available-width) p-1"
      >
        <div onKeyDown={followTab}>
          <BubbleMenuEntries intensity="normal">
            {children}
            <BubbleMenuSeparator />
            <QuoteSelectionButton {...selection} />
            <PassageActions {...selection} />
          </BubbleMenuEntries>
        </div>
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
