import { useMutation } from "@tanstack/react-query"
import { toast } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  invalidateSidebarQueries,
  moveChatToProject,
  restoreQueriesSnapshot,
  type QueriesSnapshot
} from "../../../../parts/chat-lists/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"

export interface ChatInProject {
  readonly chatId: string
  readonly projectId: string
}

const { addChat, removeChat } = procedureUtils.project

/** Puts a chat into a project, and out of the one that it was in. It shows at once. */
export function useAddChatToProject(): (place: ChatInProject) => void {
  const options = useShownMove(({ projectId }) => projectId)
  return useMutation(addChat.mutationOptions(options), queryClient).mutate
}

/** Takes a chat out of its project, back to the other chats. */
export function useRemoveChatFromProject(): (place: ChatInProject) => void {
  const options = useShownMove(() => null)
  return useMutation(removeChat.mutationOptions(options), queryClient).mutate
}

function useShownMove(getProjectId: (place: ChatInProject) => string | null) {
  const t = useTranslations("Projects")
  return {
    // A chat that is moved twice must end where it was put last.
    scope: { id: "chats of projects" },
    async onMutate(place: ChatInProject): Promise<QueriesSnapshot> {
      await queryClient.cancelQueries(procedureUtils.chat.last.pathFilter())
      await queryClient.cancelQueries(procedureUtils.project.byId.pathFilter())
      return moveChatToProject(queryClient, place.chatId, getProjectId(place))
    },
    onError(_error: unknown, _place: ChatInProject, snapshot: QueriesSnapshot | undefined) {
      if (snapshot) restoreQueriesSnapshot(queryClient, snapshot)
      toast.error(t("chat_move_failed"))
    },
    onSettled() {
      invalidateSidebarQueries(queryClient, [
        procedureUtils.chat.last.pathKey(),
        procedureUtils.project.byId.pathKey()
      ])
    }
  }
}
