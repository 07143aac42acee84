/*
 * Shows a pasted text as a one-line button that puts the full text back into the document when
 * clicked, provided it is not too long. The node keeps the whole text in its attributes, and the
 * button shows at most its first 200 characters.
 */
import { cn, IconNotebook } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { InlineView } from "../../../editors/rich-text/index.ts"
import { MAX_UNFOLDED_TEXT_LENGTH } from "../content/pastedTexts.ts"
import { expandPastedTextNode } from "./pastedTextNode.ts"

/** A long pasted text, folded to one line. */
export function PastedTextNode({ view }: { readonly view: InlineView }) {
  const t = useTranslations("Chat.editor.pasted_text")
  const text = view.node.attrs.text as string
  const canUnfold = text.length <= MAX_UNFOLDED_TEXT_LENGTH
  const unfold = () => {
    // Asked for at the click, because edits earlier in the document move the node. It is undefined
    // once the node is gone.
    const nodePos = view.getPos()
    if (nodePos === undefined || !canUnfold) return
    expandPastedTextNode({ nodePos, nodeSize: view.node.nodeSize, text, view: view.view })
  }
  // The button is only marked as disabled and still receives clicks, so unfold checks the length
  // itself. Preventing the default on mouse down leaves focus in the editor.
  return (
    <button
      type="button"
      title={t(canUnfold ? "unfold" : "too_long_to_unfold")}
      aria-disabled={!canUnfold}
      onMouseDown={(event) => event.preventDefault()}
      onClick={unfold}
      className={cn(
        "inline-flex max-w-full items-center gap-1.5 rounded-control bg-muted px-2 align-baseline text-ui-sm text-muted",
        canUnfold && "hover:bg-state-hover hover:text-default",
        view.isSelected && "ring-2 ring-focus"
      )}
    >
      <IconNotebook size={14} aria-hidden className="shrink-0" />
      <span className="max-w-60 truncate">{text.slice(0, 200).trim()}</span>
      <span className="shrink-0 text-subtle">{t("name", { characters: text.length })}</span>
    </button>
  )
}
