/*
 * Gives the function that starts a library's deletion. With a project, the question and the
 * deletion are handed to the caller's own handler; without one, a confirm dialog leads to the
 * delete mutation. Both ways end in the same cleanup, which leaves the page, drops the cached
 * library and refreshes the lists of libraries.
 */
import { useMutation } from "@tanstack/react-query"
import type { LibraryProject } from "#shared/service/library.ts"
import { toast, useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../service/navigation/index.ts"
import {
  procedureUtils,
  queryClient,
  removeQueryOnceUnobserved
} from "../../../service/query/index.ts"
import { getLibraryPath, LIBRARIES_PATH } from "../libraryPaths.ts"
import { libraryRead, refreshLibraryLists } from "../reads.ts"

/** Asks, and deletes a project with all that belongs to it. */
export type AskToDeleteProject = (project: LibraryProject, onDeleted: () => void) => void

/** Asks, and deletes the library, with its project if it has one. Then its page is left. */
export function useAskToDeleteLibrary(
  libraryId: string,
  project: LibraryProject | null,
  askToDeleteProject: AskToDeleteProject
): () => void {
  const t = useTranslations("Libraries")
  const { confirm } = useSivoConfirmDialog()
  const { push } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  const { mutateAsync } = useMutation(procedureUtils.library.delete.mutationOptions(), queryClient)
  const forget = (): void => {
    // Whoever has gone on meanwhile stays there.
    if (getLocation().pathname === getLibraryPath(libraryId)) push(LIBRARIES_PATH)
    removeQueryOnceUnobserved(queryClient, libraryRead(procedureUtils, libraryId).queryKey)
    void refreshLibraryLists()
  }
  const remove = async (): Promise<void> => {
    try {
      await mutateAsync({ libraryId })
    } catch {
      toast.error(t("library.delete_failed"))
      // Without this return, a refused deletion would still leave the page and drop the library
      // from the cache.
      return
    }
    forget()
  }
  return () => {
    if (project) {
      // No library mutation is sent on this path. The cleanup goes along as onDeleted, so it waits
      // until the handler reports the project as deleted.
      askToDeleteProject(project, forget)
      return
    }
    confirm({
      title: t("deleteConfirmation.title"),
      description: t("deleteConfirmation.description"),
      confirm: { label: t("deleteConfirmation.confirm"), isDestructive: true, onClick: remove }
    })
  }
}
