import { SivoDialog, SivoDialogContent } from "../../../base/design-system/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useIsLoaded } from "../../../service/kept/index.ts"
import { projectDialogClasses } from "../../pieces/index.ts"
import { clearConnectRedirect, connectMarks } from "../repositories/connection/connectMarks.ts"
import { NewProject, type NewProjectProps } from "./NewProject.tsx"
import { NEW_PROJECT, newProjects } from "./useKeptDialogState.ts"

export interface CreateProjectDialogProps extends Omit<NewProjectProps, "onClose"> {
  readonly isOpen: boolean
  readonly onOpenChange: (isOpen: boolean) => void
}

/** Makes a project of a folder, of repositories or of both. */
export function CreateProjectDialog({
  isOpen,
  onOpenChange,
  ...project
}: CreateProjectDialogProps) {
  const { session } = useAuthenticatedSession()
  const marks = connectMarks(session)
  const begun = newProjects(session)
  const hasMarks = useIsLoaded(marks)
  const isLoaded = useIsLoaded(begun) && hasMarks
  const close = (): void => {
    // Who gives up must not find it open again at each visit.
    clearConnectRedirect(marks)
    begun.forget(NEW_PROJECT)
    onOpenChange(false)
  }
  return (
    <SivoDialog
      // Opened before it is loaded, it would begin anew, and write over what was entered.
      open={isOpen && isLoaded}
      onOpenChange={(opens) => (opens ? onOpenChange(true) : close())}
    >
      <SivoDialogContent size="lg" aria-describedby={undefined} className={projectDialogClasses}>
        <NewProject {...project} onClose={close} />
      </SivoDialogContent>
    </SivoDialog>
  )
}
