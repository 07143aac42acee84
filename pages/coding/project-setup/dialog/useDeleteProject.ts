/*
 * Deletes a project on the service and then brings the client's view in line with it. A project
 * that the service no longer finds counts as deleted, so a repeated try ends like a successful
 * first one. Other errors leave the cache as it was and show a message.
 */
import { useMutation } from "@tanstack/react-query"
import type { Project } from "#shared/service/code/projects.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useCodeTRPCClient } from "../../../service/code-procedures/index.ts"
import { extractProcedureErrorDetails, queryClient } from "../../../service/query/index.ts"
import { removeProjectFromCache, useSelectedProjectId } from "../../projects/index.ts"
import { invalidateProjectsAfterLinkChange } from "../placement/projectLinkMutations.ts"

export function useDeleteProject() {
  const t = useTranslations("Code.edit_project_dialog")
  const { projects } = useCodeTRPCClient()
  const { selectedProjectId, clearSelectedProject } = useSelectedProjectId()
  return useMutation(
    {
      async mutationFn({ id }: Project) {
        try {
          await projects.delete.mutate({ id })
        } catch (error) {
          // An earlier try may have got through, and only its answer was lost.
          if (extractProcedureErrorDetails(error)?.code !== "NOT_FOUND") throw error
        }
      },
      onSuccess(_answer, { id }) {
        // Runs after a swallowed NOT_FOUND too, since the mutation then resolves. The selection is
        // cleared only if it was this project, and the reload is not waited for.
        removeProjectFromCache(queryClient, id)
        if (id === selectedProjectId) clearSelectedProject()
        // Behind a project of this machine stands one of the cloud, which shows now.
        void invalidateProjectsAfterLinkChange(queryClient)
      },
      onError: () => void toast.error(t("delete_failed"))
    },
    queryClient
  )
}
