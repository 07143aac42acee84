/*
 * Moves a project in the cached lists at once, while the service is still being told. If the
 * service refuses, the lists go back to the snapshot that `onMutate` returned and a toast tells
 * the user.
 */
import { useMutation } from "@tanstack/react-query"
import type { ProjectPlace } from "#shared/service/project.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { editQueries, restoreQueriesSnapshot } from "../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { applyProjectReorder } from "./projectOrder.ts"

type ProjectList = readonly { readonly id: string }[]

/** Gives a project another place among the projects. */
export function useMoveProject(): (place: ProjectPlace) => void {
  const t = useTranslations("Projects")
  // This key covers the list for each product type, so all the cached ones are reordered together.
  const queryKey = procedureUtils.project.list.pathKey()
  const { mutate } = useMutation(
    procedureUtils.project.reorder.mutationOptions({
      // One after the other: each place is told by its neighbours.
      scope: { id: "projects" },
      async onMutate(place) {
        // A fetch already under way could otherwise put the former order back over the new one.
        await queryClient.cancelQueries({ queryKey })
        return editQueries<ProjectList>(queryClient, queryKey, (projects) =>
          applyProjectReorder(projects, place)
        )
      },
      onError(_error, _place, snapshot) {
        // There is no snapshot when `onMutate` itself failed.
        if (snapshot) restoreQueriesSnapshot(queryClient, snapshot)
        toast.error(t("move_failed"))
      }
    }),
    queryClient
  )
  return mutate
}
