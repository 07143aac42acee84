/*
 * Changes a project in the cached lists and in its own cached record first, and leaves the request
 * to follow. The snapshot that onMutate returns is what onError puts back when the service
 * refuses.
 */
import { useMutation } from "@tanstack/react-query"
import type { ProjectChange } from "#shared/service/project.ts"
import { toast } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { restoreQueriesSnapshot } from "../../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { editProject, stopReadingProjects } from "./projectsInLists.ts"

/** Gives a project another name or icon. It shows at once. */
export function useUpdateProject(): (change: ProjectChange) => void {
  const t = useTranslations("Projects")
  const { mutate } = useMutation(
    procedureUtils.project.updateOneById.mutationOptions({
      // The last name stays, whatever way the requests take.
      scope: { id: "projects" },
      // The id picks the project and the rest is merged over its cached fields: after a rename
      // change is just { name }, so the icon stays as it was.
      async onMutate({ id, ...change }) {
        await stopReadingProjects(id)
        return editProject(id, change)
      },
      onError(_error, _change, snapshot) {
        // There is no snapshot when onMutate itself failed.
        if (snapshot) restoreQueriesSnapshot(queryClient, snapshot)
        toast.error(t("change_failed"))
      }
    }),
    queryClient
  )
  return mutate
}
