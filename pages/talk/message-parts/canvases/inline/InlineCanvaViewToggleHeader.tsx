/*
 * Draws the header row of a document card: an icon for its type or a loader, its title, a short
 * word on its state, and the buttons that fold it or open it beside the chat. It holds no state of
 * its own. The view mode and the open flag come in as props and clicks go out through the two
 * callbacks, so nothing changes here until the parent passes new props. While the document is open
 * beside the chat the fold button is gone.
 */
import type { CanvasRecord } from "#shared/records/canvas/CanvasRecord.ts"
import {
  IconCaretMinimizeDiagonal,
  IconChevronMaximizeDiagonal,
  IconChevronReduceY,
  IconChevronExpandY,
  SivoButton,
  SivoLoader
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { CanvaCategoryIcon } from "../CanvaCategoryIcon.tsx"
import type { CanvaViewMode } from "./canvaViewModes.ts"

export interface InlineCanvaViewToggleHeaderProps {
  /**
   * Version 0 is a document without a finished version: it reads as "writing" while isWriting is
   * set and as "unfinished" otherwise. For later versions versionIndex decides, and its number
   * shows only above 1, so a first version has no label.
   */
  readonly canva: Pick<CanvasRecord, "title" | "type" | "version" | "versionIndex">
  readonly viewMode: CanvaViewMode
  readonly onViewModeChange: (mode: CanvaViewMode) => void
  /** The document stands beside the chat. */
  readonly isOpen: boolean
  readonly onToggleOpen: () => void
  /** The answer is still writing it. */
  readonly isWriting?: boolean | undefined
}

/** Names the document of a card, shows more or less of it, and opens it beside the chat. */
export function InlineCanvaViewToggleHeader({
  canva: { title, type, version, versionIndex },
  viewMode,
  onViewModeChange,
  isOpen,
  onToggleOpen,
  isWriting = false
}: InlineCanvaViewToggleHeaderProps) {
  const t = useTranslations("Chat.message.canvas")
  // Label, icon and click all follow this flag and must stay in step: a folded card offers
  // "show_more", the expand icon and a change to "excerpt".
  const isFolded = viewMode === "title"
  const fold = t(isFolded ? "show_more" : "show_less")
  const open = t(isOpen ? "close" : "open")
  return (
    <header className="flex min-h-10 items-center gap-2 py-1.5 ps-hang pe-2 text-ui-sm">
      <span className="flex size-4 shrink-0 items-center justify-center text-muted">
        {isWriting ? <SivoLoader size="sm" /> : <CanvaCategoryIcon category={type} size={16} />}
      </span>
      <h3 className="min-w-0 flex-1 truncate font-medium">
        <bdi>{title || t("untitled")}</bdi>
      </h3>
      {(isWriting || version === 0 || versionIndex > 1) && (
        <span className="shrink-0 text-subtle">
          {isWriting
            ? t("writing")
            : version === 0
              ? t("unfinished")
              : t("version", { version: versionIndex })}
        </span>
      )}
      {!isOpen && (
        <SivoButton
          variant="ghost"
          size="xs"
          mode="icon-only"
          icon={isFolded ? IconChevronExpandY : IconChevronReduceY}
          aria-label={fold}
          onClick={() => onViewModeChange(isFolded ? "excerpt" : "title")}
        />
      )}
      <SivoButton
        variant="ghost"
        size="xs"
        mode="icon-only"
        icon={isOpen ? IconCaretMinimizeDiagonal : IconChevronMaximizeDiagonal}
        aria-label={open}
        onClick={onToggleOpen}
      />
    </header>
  )
}
