import { IconOpeningQuotationMark } from "../../../base/design-system/index.ts"
import {
  FileMarkdownBubbleMenu,
  type FileMarkdownBubbleMenuProps
} from "../../../editors/markdown-editor/index.ts"
import { FormatToggle } from "../../../editors/rich-text/index.ts"
import { useThreadCopy } from "../words/useThreadCopy.ts"
import { cutPassage } from "./cutPassage.ts"
import { passageOf } from "./passageOf.ts"
import type { QuoteTarget } from "./QuoteTarget.ts"

/** In pixels: in a narrower editor the formats wait behind a button of their own. */
const FOLDED_MARKS_BELOW_PX = 480

interface DocumentQuoteMenuProps extends FileMarkdownBubbleMenuProps {
  /** Of the document. */
  readonly path: string
  readonly target: QuoteTarget
}

/** The menu of one of the bot's documents: formats, and a way into the composer. For the editor's `renderBubbleMenu`. */
export function DocumentQuoteMenu({ path, target, ...menu }: DocumentQuoteMenuProps) {
  const copy = useThreadCopy()
  const quote = (): void => {
    const passage = passageOf(menu)
    if (!passage) return
    const { selectedText, heading } = passage
    const source = { path, ...(heading !== null && { heading }), passage: cutPassage(selectedText) }
    if (target.quote(source, "")) target.focus()
  }
  return (
    <FileMarkdownBubbleMenu {...menu} foldsBelow={FOLDED_MARKS_BELOW_PX}>
      <FormatToggle label={copy.quote} isOn={false} onPress={quote}>
        <IconOpeningQuotationMark size={16} aria-hidden />
      </FormatToggle>
    </FileMarkdownBubbleMenu>
  )
}
