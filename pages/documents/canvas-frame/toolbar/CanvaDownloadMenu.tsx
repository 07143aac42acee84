/*
 * Renders an icon button that opens a menu with one row for each file. It keeps no state of its
 * own: the caller says whether a download is possible and whether one has succeeded, and is handed
 * the chosen item back.
 */
import {
  IconCheck,
  IconDownload,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { ExportItem } from "../../canvas-export/index.ts"
import { CanvaToolbarMenuItem } from "./CanvaToolbarItemRenderer.tsx"

export interface CanvaDownloadMenuProps {
  /**
   * Each needs a kind of its own, since that is the key of its row. The label becomes the format
   * in the row's text.
   */
  readonly files: readonly ExportItem[]
  /**
   * Applies to the button that opens the menu, not to single rows.
   */
  readonly isDisabled: boolean
  /** One has just been saved. */
  readonly hasSucceeded: boolean
  readonly onDownload: (item: ExportItem) => void
}

/** The files that a document can be taken away as. */
export function CanvaDownloadMenu({
  files,
  isDisabled,
  hasSucceeded,
  onDownload
}: CanvaDownloadMenuProps) {
  const t = useTranslations("Chat.canvas.frame")
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          variant="ghost"
          size="sm"
          mode="icon-only"
          icon={hasSucceeded ? IconCheck : IconDownload}
          isDisabled={isDisabled}
          aria-label={t("download_menu")}
        />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end">
        {files.map((item) => (
          <CanvaToolbarMenuItem
            key={item.kind}
            icon={IconDownload}
            onSelect={() => onDownload(item)}
          >
            {t("download", { format: item.label })}
          </CanvaToolbarMenuItem>
        ))}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
