/*
 * Shows the project's name as a menu to rename or delete the project, and swaps that menu for a
 * text field while the name is being changed. The state from useRenameInPlace decides which of the
 * two is drawn. The field answers once through onClose, and only then is a new name sent.
 */
import type { Project } from "#shared/service/project.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRenameInPlace } from "../../../talk/chat-actions/index.ts"
import { useChatInput } from "../../../talk/composer/index.ts"
import { TitleMenu } from "../header/TitleMenu.tsx"
import { useAskToDeleteProject } from "./changes/useDeleteProject.ts"
import { useUpdateProject } from "./changes/useUpdateProject.ts"
import { ProjectNameField } from "./ProjectNameField.tsx"
import { useTrackProjectFileAction } from "./projectTracking.ts"

/** What the project is called. It opens what can be done with the project as a whole. */
export function ProjectTitleButton({ project }: { readonly project: Project }) {
  const t = useTranslations("Projects")
  const rename = useRenameInPlace()
  const updateProject = useUpdateProject()
  const askToDelete = useAskToDeleteProject()
  const trackAction = useTrackProjectFileAction(project)
  const input = useChatInput()
  const { id, name } = project
  if (rename.isRenaming) {
    return (
      <ProjectNameField
        name={name}
        className="-ms-2.75 w-60 max-w-full"
        onClose={(next, isByKey) => {
          rename.stop()
          if (next !== null) updateProject({ id, name: next })
          // After a key the focused field goes away, so the focus is handed to the composer. After
          // a blur the user has already taken it elsewhere, and it must stay there.
          if (isByKey) input.current?.focus()
        }}
      />
    )
  }
  return (
    <TitleMenu
      title={name}
      renameLabel={t("rename")}
      deleteLabel={t("delete.label")}
      onRename={() => {
        // Reported when the item is chosen, so a rename that ends with the old name is counted
        // too.
        trackAction("rename", "title_menu")
        rename.start()
      }}
      onDelete={() => {
        trackAction("delete", "title_menu")
        askToDelete(project)
      }}
      onCloseAutoFocus={rename.onCloseAutoFocus}
    >
      {name}
    </TitleMenu>
  )
}
