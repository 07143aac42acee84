/*
 * Fills the context menu of the tree. New files and folders are offered even without an entry,
 * while renaming, moving and deleting need one and appear only where the tree model permits them.
 * The items call the model directly, except for deletion, which is handed to `onDelete`.
 */
import {
  IconFilePlus,
  IconFolderArrowRight,
  IconFolderPlus,
  IconPencil,
  IconTrash,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuSubTrigger
} from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import type { EditorEntry } from "../EditorFile.ts"
import { parentPathOf } from "../paths/relativePaths.ts"
import type { DirectoryTreeModel } from "./useDirectoryTree.ts"

export interface EntryMenuItemsProps {
  readonly tree: DirectoryTreeModel
  /** None for the room around the rows. */
  readonly entry: EditorEntry | null
  readonly onDelete: (entry: EditorEntry) => void
}

export function EntryMenuItems({ tree, entry, onDelete }: EntryMenuItemsProps) {
  const t = useTranslations("DirectoryEditor")
  // New things go into a directory but beside a file, so `docs` and `docs/a.md` both give `docs`.
  // A file at the top gives an empty path; without an entry the value is undefined, and the
  // fallback below makes it the top as well.
  const directoryPath = entry?.entryType === "file" ? parentPathOf(entry.path) : entry?.path
  return (
    <>
      <SivoDropdownMenuItem
        icon={IconFilePlus}
        onClick={() => tree.startNew("file", directoryPath ?? "")}
      >
        {t("new_file")}
      </SivoDropdownMenuItem>
      <SivoDropdownMenuItem
        icon={IconFolderPlus}
        onClick={() => tree.startNew("directory", directoryPath ?? "")}
      >
        {t("new_folder")}
      </SivoDropdownMenuItem>
      {entry && <ChangeItems tree={tree} entry={entry} onDelete={onDelete} />}
    </>
  )
}

/**
 * Narrows `entry` to one that exists, so the items below need no check for null.
 */
interface ChangeItemsProps extends EntryMenuItemsProps {
  readonly entry: EditorEntry
}

function ChangeItems({ tree, entry, onDelete }: ChangeItemsProps) {
  const t = useTranslations("DirectoryEditor")
  // An empty list hides the whole submenu. An empty path within the list is the top, which has no
  // name and so gets a translated label.
  const moveTargets = tree.listMoveTargets(entry)
  // The `bdi` element keeps the slashes and names of a path in order inside text that runs from
  // right to left. The separator is drawn together with the delete item, so it never ends the menu
  // alone.
  return (
    <>
      {tree.canRename(entry) && (
        <SivoDropdownMenuItem icon={IconPencil} onClick={() => tree.startRename(entry)}>
          {t("rename")}
        </SivoDropdownMenuItem>
      )}
      {moveTargets.length > 0 && (
        <SivoDropdownMenuSub>
          <SivoDropdownMenuSubTrigger icon={IconFolderArrowRight}>
            {t("move_to")}
          </SivoDropdownMenuSubTrigger>
          <SivoDropdownMenuSubContent>
            {moveTargets.map((path) => (
              <SivoDropdownMenuItem key={path} onClick={() => tree.moveInto(entry, path)}>
                {path ? <bdi dir="ltr">{path}</bdi> : t("top")}
              </SivoDropdownMenuItem>
            ))}
          </SivoDropdownMenuSubContent>
        </SivoDropdownMenuSub>
      )}
      {tree.canDelete(entry) && (
        <>
          <SivoDropdownMenuSeparator />
          <SivoDropdownMenuItem icon={IconTrash} isDestructive onClick={() => onDelete(entry)}>
            {t("delete")}
          </SivoDropdownMenuItem>
        </>
      )}
    </>
  )
}
