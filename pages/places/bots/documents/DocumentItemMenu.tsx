/*
 * Puts a context menu around a row of the list. The kind decides which entries there are, and the
 * folders to move to are narrowed down to those that make sense for this path. Renaming is left to
 * the caller, while moving, copying, downloading and deleting go to the drops. Deleting asks
 * first.
 */
import { Fragment, type ReactElement } from "react"
import {
  IconCopy,
  IconDownload,
  IconFile,
  IconFolderArrowRight,
  IconPencil,
  IconTrash,
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuSub,
  SivoContextMenuTrigger,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuSubTrigger,
  useSivoConfirmDialog
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { parentOf, type DocumentDrops } from "../../../bots/documents/index.ts"
import type { MoveTarget } from "./moveTargets.ts"

interface DocumentItemMenuProps {
  readonly path: string
  /**
   * Only for the question before deleting. Everything that is done goes by the path.
   */
  readonly name: string
  /** Folders can't be copied, downloaded or deleted. Those of a bot or a project are only opened. */
  readonly kind?: "document" | "folder" | "own folder"
  /**
   * All folders there are to choose from. The menu itself leaves out those that don't fit, so one
   * list can serve every row.
   */
  readonly targets: readonly MoveTarget[]
  readonly drops: DocumentDrops
  readonly onOpen: () => void
  readonly onRename: () => void
  /** The row. */
  readonly children: ReactElement
}

/** What can be done with a document or a folder, at its row. */
export function DocumentItemMenu({
  path,
  name,
  kind = "document",
  targets,
  drops,
  onOpen,
  onRename,
  children
}: DocumentItemMenuProps) {
  const t = useTranslations("Bots.documents_view")
  const { confirm } = useSivoConfirmDialog()
  // Only opens the question. The document is deleted when its button is pressed, so closing the
  // dialog changes nothing.
  const askToDelete = (): void =>
    confirm({
      title: t("delete_title", { name }),
      description: t("delete_text"),
      confirm: { label: t("delete"), isDestructive: true, onClick: () => drops.delete(path) }
    })
  // Also decides about renaming.
  const isMovable = kind !== "own folder"
  // Leaves out the folder it lies in already, and for a folder itself and all below it, as it
  // can't be moved into itself. The slashes at the end keep similar names apart: for "plans/a",
  // the targets "plans/a" and "plans/a/b" go, but "plans/ab" stays, since "plans/ab/" doesn't
  // start with "plans/a/". If nothing is left, the entry for moving isn't shown.
  const others = targets.filter(
    (target) =>
      isMovable && target.path !== parentOf(path) && !`${target.path}/`.startsWith(`${path}/`)
  )
  // The row becomes the trigger itself, without an element around it. It therefore has to pass the
  // props it doesn't know on to its button.
  return (
    <SivoContextMenu>
      <SivoContextMenuTrigger asChild>{children}</SivoContextMenuTrigger>
      <SivoContextMenuContent>
        <SivoDropdownMenuItem icon={IconFile} onClick={onOpen}>
          {t("open")}
        </SivoDropdownMenuItem>
        {isMovable && (
          <SivoDropdownMenuItem icon={IconPencil} onClick={onRename}>
            {t("rename")}
          </SivoDropdownMenuItem>
        )}
        {others.length > 0 && (
          <SivoContextMenuSub>
            <SivoDropdownMenuSubTrigger icon={IconFolderArrowRight}>
              {t("move")}
            </SivoDropdownMenuSubTrigger>
            <SivoDropdownMenuSubContent>
              {others.map((target) => (
                <SivoDropdownMenuItem
                  key={target.path}
                  onClick={() => void drops.moveInto(path, target)}
                >
                  <FolderWay label={target.label} />
                </SivoDropdownMenuItem>
              ))}
            </SivoDropdownMenuSubContent>
          </SivoContextMenuSub>
        )}
        {kind === "document" && (
          <>
            <SivoDropdownMenuItem icon={IconCopy} onClick={() => void drops.copy(path)}>
              {t("copy")}
            </SivoDropdownMenuItem>
            <SivoDropdownMenuItem icon={IconDownload} onClick={() => void drops.download(path)}>
              {t("download")}
            </SivoDropdownMenuItem>
            <SivoDropdownMenuSeparator />
            <SivoDropdownMenuItem icon={IconTrash} isDestructive onClick={askToDelete}>
              {t("delete")}
            </SivoDropdownMenuItem>
          </>
        )}
      </SivoContextMenuContent>
    </SivoContextMenu>
  )
}

/** Each name by itself: an English one would turn the way around in Arabic. */
function FolderWay({ label }: Pick<MoveTarget, "label">) {
  // Has to be the separator the labels were joined with, spaces included. Otherwise the whole
  // label stays one name.
  const separator = ` ${useTranslations("Bots.documents_view")("path_separator")} `
  // With ">" as the separator, "Plans > May" gives "Plans" and "May", and the separator is put
  // back between them below. A name that contains it is split too, but reads the same.
  const names = label.split(separator)
  return (
    <span>
      {names.map((name, depth) => (
        // oxlint-disable-next-line react/no-array-index-key -- a folder may lie in one of the same name
        <Fragment key={depth}>
          {depth > 0 && separator}
          <bdi>{name}</bdi>
        </Fragment>
      ))}
    </span>
  )
}
