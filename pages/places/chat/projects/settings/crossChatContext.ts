import { useMutation } from "@tanstack/react-query"
import type { ProjectWithChats } from "#shared/service/project.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"

const { enableCrossChatContext, disableCrossChatContext } = procedureUtils.project

/** Lets the project's chats know of each other. */
export const useProjectEnableCrossChatContext = () =>
  useMutation(enableCrossChatContext.mutationOptions(showAtOnce(true)), queryClient)

export const useProjectDisableCrossChatContext = () =>
  useMutation(disableCrossChatContext.mutationOptions(showAtOnce(false)), queryClient)

interface Variables {
  readonly projectId: string
}

/** After a failure the switch stands the other way, whatever it was before. */
const showAtOnce = (isEnabled: boolean) => ({
  onMutate: ({ projectId }: Variables) => show(projectId, isEnabled),
  onError: (_error: unknown, { projectId }: Variables) => show(projectId, !isEnabled)
})

function show(id: string, crossChatContextEnabled: boolean): void {
  queryClient.setQueriesData<ProjectWithChats>(
    { queryKey: procedureUtils.project.byId.queryKey({ id }) },
    (project) => project && { ...project, crossChatContextEnabled }
  )
}
