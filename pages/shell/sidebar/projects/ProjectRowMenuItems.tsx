/*
 * Lists what can be done with a project: move it up or down, rename it or delete it. The row that
 * owns the menu supplies the moves and the renaming, while deletion is asked for here. Choices go
 * through onPick, so none of them runs directly in its click.
 */
import type { Project } from "#shared/service/project.ts"
import {
  IconArrowDown,
  IconArrowUp,
  IconPencil,
  IconTrash,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAskToDeleteProject } from "../../../places/chat/index.ts"
import type { RowMoves } from "../rows/rowMoves.ts"

export interface ProjectRowMenuItemsProps {
  readonly project: Project
  /**
   * May be undefined, but has to be passed, so a caller cannot forget it unnoticed.
   */
  readonly moves: RowMoves | undefined
  readonly onRename: () => void
  /** Does it once the menu has closed. */
  readonly onPick: (action: () => void) => void
}

export function ProjectRowMenuItems({
  project,
  moves,
  onRename,
  onPick
}: ProjectRowMenuItemsProps) {
  const t = useTranslations()
  const askToDelete = useAskToDeleteProject()
  // Either direction can be missing, and so can the whole object. An item is shown just for a
  // direction that has an action.
  const { up, down } = moves ?? {}
  return (
    <>
      {up && (
        <SivoDropdownMenuItem icon={IconArrowUp} onClick={() => onPick(up)}>
          {t("Chat.left_panel.move_up")}
        </SivoDropdownMenuItem>
      )}
      {down && (
        <SivoDropdownMenuItem icon={IconArrowDown} onClick={() => onPick(down)}>
          {t("Chat.left_panel.move_down")}
        </SivoDropdownMenuItem>
      )}
      <SivoDropdownMenuItem icon={IconPencil} onClick={() => onPick(onRename)}>
        {t("Projects.rename")}
      </SivoDropdownMenuItem>
      <SivoDropdownMenuSeparator />
      <SivoDropdownMenuItem
        icon={IconTrash}
        isDestructive
        onClick={() => onPick(() => askToDelete(project))}
      >
        {t("Projects.delete.label")}
      </SivoDropdownMenuItem>
    </>
  )
}
