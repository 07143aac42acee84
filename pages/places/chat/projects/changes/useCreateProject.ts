/*
 * Creates a project and shows it before the service has answered: an entry with a provisional id
 * goes into the lists, is swapped for the created project on success, and is taken out on failure.
 * The id that onMutate returns ties these steps together.
 */
import { useMutation } from "@tanstack/react-query"
import type { NewProject, Project } from "#shared/service/project.ts"
import { toast } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { makeOptimisticProjectId } from "../../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { addToProjectLists, editProjectLists } from "./projectsInLists.ts"

/** Makes a project. It is in the lists at once. Gives null when the service did not make it. */
export function useCreateProject(): (project: NewProject) => Promise<Project | null> {
  const t = useTranslations("Projects")
  const { mutateAsync } = useMutation(
    procedureUtils.project.create.mutationOptions({
      async onMutate(project) {
        // A read of the lists that is under way could otherwise end after the entry was added and
        // wipe it out.
        await queryClient.cancelQueries({ queryKey: procedureUtils.project.list.pathKey() })
        const id = makeOptimisticProjectId()
        addToProjectLists({ ...project, id, crossChatContextEnabled: true })
        return id
      },
      onSuccess: (created, _project, optimisticId) =>
        void editProjectLists((projects) =>
          projects.map((project) => (project.id === optimisticId ? created : project))
        ),
      onError(_error, _project, optimisticId) {
        // Only this entry is taken out, so other changes made to the lists meanwhile stay.
        editProjectLists((projects) => projects.filter(({ id }) => id !== optimisticId))
        toast.error(t("create_failed"))
      }
    }),
    queryClient
  )
  // By then onError has shown its toast, so callers check for null and need no catch.
  return (project) => mutateAsync(project).catch(() => null)
}
