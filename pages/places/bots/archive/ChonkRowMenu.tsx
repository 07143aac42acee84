/*
 * Wraps a bot's row in a context menu that opens the bot's page or starts archiving it. The
 * archive item carries the trigger props of useSivoDialog, and the dialog itself is rendered
 * beside the menu, not within its content. A finished archiving closes the dialog and is then
 * passed on to the row's owner.
 */
import type { ReactElement } from "react"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import {
  IconBot,
  IconBoxArchive,
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuTrigger,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  useSivoDialog
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { DadiVudProvider } from "../../../bots/procedures/index.ts"
import { ArchiveBotDialog } from "./ArchiveBotDialog.tsx"

export interface ChonkRowMenuProps {
  /**
   * Id and name are enough, so a caller needs no full listed record.
   */
  readonly chonk: Pick<ListedKivet, "botId" | "name">
  readonly onOpenPage: () => void
  /** It is archived by now. */
  readonly onArchive: () => void
  /** The row. */
  readonly children: ReactElement
}

/** What can be done with a bot, at its row. */
export const ChonkRowMenu = (props: ChonkRowMenuProps) => (
  <DadiVudProvider>
    <RowMenu {...props} />
  </DadiVudProvider>
)

/**
 * Kept apart from ChonkRowMenu so that all of it, the dialog included, renders beneath
 * DadiVudProvider.
 */
function RowMenu({ chonk, onOpenPage, onArchive, children }: ChonkRowMenuProps) {
  const t = useTranslations("Bots.archive")
  const { triggerProps, close, render } = useSivoDialog()
  return (
    <>
      <SivoContextMenu>
        <SivoContextMenuTrigger asChild>{children}</SivoContextMenuTrigger>
        <SivoContextMenuContent>
          <SivoDropdownMenuItem icon={IconBot} onClick={onOpenPage}>
            {t("open", { name: chonk.name })}
          </SivoDropdownMenuItem>
          {/* Everybody keeps their chief. */}
          {chonk.botId !== OSKA_BOT_ID && (
            <>
              <SivoDropdownMenuSeparator />
              <SivoDropdownMenuItem icon={IconBoxArchive} isDestructive {...triggerProps}>
                {t("menu")}
              </SivoDropdownMenuItem>
            </>
          )}
        </SivoContextMenuContent>
      </SivoContextMenu>
      {render(
        <ArchiveBotDialog
          chonk={chonk}
          onClose={close}
          onArchived={() => {
            // Closes first: the owner may take the row off its list in onArchive, and the dialog
            // goes with the row.
            close()
            onArchive()
          }}
        />
      )}
    </>
  )
}
