/*
 * Keeps its note mounted in both states and folds it by changing the height of a grid row, since
 * an element that is removed at once could not slide closed.
 */
import { cn, IconCircleInfo } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"

/** Says that others still read an older text. It slides open and closed. */
export function CanvaShareDialogOutdatedInfo({ isOpen }: { readonly isOpen: boolean }) {
  const t = useTranslations("Chat.canvas.share_dialog.outdated_info")
  // The folded text is still in the page, so `inert` keeps it from focus and screen readers.
  return (
    <div
      inert={!isOpen}
      className={cn(
        "grid transition-[grid-template-rows,visibility] duration-slow",
        isOpen ? "grid-rows-[1fr]" : "invisible -mt-4 grid-rows-[0fr]"
      )}
    >
      <div className="overflow-hidden">
        <p className="flex gap-2 rounded-card-md bg-muted px-3 py-2.5 text-ui-sm text-subtle">
          <IconCircleInfo aria-hidden size={16} className="mt-px shrink-0" />
          {t("description")}
        </p>
      </div>
    </div>
  )
}
