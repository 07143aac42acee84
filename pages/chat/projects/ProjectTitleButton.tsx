/*
 * Shows the project's name as the trigger of a menu, and swaps both for a text field while the
 * project is being renamed. The state isRenaming picks between the two, and a ref tells the
 * closing menu that the field is about to take the focus. Saving and deleting are left to hooks;
 * this component only starts them and tracks which menu item was chosen.
 */
import type { Project } from "#shared/service/project.ts"
import { useRef, useState } from "react"
import {
  IconPencil,
  IconTrash,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon
} from "../../design-system/index.ts"
import { useTranslations } from "../../i18n/index.ts"
import { useChatInput } from "../composer/form/ChatInputProvider.tsx"
import { useAskToDeleteProject } from "./changes/useDeleteProject.ts"
import { useUpdateProject } from "./changes/useUpdateProject.ts"
import { ProjectNameField } from "./ProjectNameField.tsx"
import { useTrackProjectFileAction } from "./projectTracking.ts"

/** What the project is called. It opens what can be done with the project as a whole. */
export function ProjectTitleButton({ project }: { readonly project: Project }) {
  const t = useTranslations("Projects")
  const [isRenaming, setIsRenaming] = useState(false)
  // A ref and not state: it is read in the menu's close handler, and a change of it needs no
  // render. It lives here and not in the menu, so it is still there when the field has replaced
  // the menu.
  const isGoingToRename = useRef(false)
  const updateProject = useUpdateProject()
  const askToDelete = useAskToDeleteProject()
  const trackAction = useTrackProjectFileAction(project)
  const input = useChatInput()
  const { id, name } = project
  if (isRenaming) {
    return (
      <ProjectNameField
        name={name}
        className="-ms-2.75 w-60 max-w-full"
        onClose={(next, isByKey) => {
          setIsRenaming(false)
          // Null closes the field without a change to the project.
          if (next !== null) updateProject({ id, name: next })
          // Only a close by key moves the focus to the composer. Otherwise it is left alone, so
          // that it is not pulled away from whatever the user has turned to.
          if (isByKey) input.current?.focus()
        }}
      />
    )
  }
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" title={name} className="-ms-2.75 min-w-0 shrink text-default">
          <span dir="auto" className="truncate">
            {name}
          </span>
          <SivoDropdownMenuTriggerChevronIcon className="shrink-0 text-muted" />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent
        onCloseAutoFocus={(event) => {
          // The field has the focus then.
          if (isGoingToRename.current) event.preventDefault()
          // Cleared on every close. If it stayed true, a later close without renaming would also
          // keep the focus from returning to the trigger.
          isGoingToRename.current = false
        }}
      >
        <SivoDropdownMenuItem
          icon={IconPencil}
          onClick={() => {
            trackAction("rename", "title_menu")
            // Set before the state that removes the menu, so that the close handler finds it true.
            isGoingToRename.current = true
            setIsRenaming(true)
          }}
        >
          {t("rename")}
        </SivoDropdownMenuItem>
        <SivoDropdownMenuSeparator />
        <SivoDropdownMenuItem
          icon={IconTrash}
          isDestructive
          onClick={() => {
            trackAction("delete", "title_menu")
            askToDelete(project)
          }}
        >
          {t("delete.label")}
        </SivoDropdownMenuItem>
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
