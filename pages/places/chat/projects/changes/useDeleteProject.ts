/*
 * Deletes a project once the user has confirmed it, and then clears it from what the page holds.
 * Nothing changes before the service has answered, so a failure shows a toast and leaves the lists
 * and the address as they were. After a success the page is left first, the caches are changed
 * next, and onDeleted is called last.
 */
import { useMutation } from "@tanstack/react-query"
import type { ChatRecord, ProductType } from "#shared/records/chat/index.ts"
import type { Project } from "#shared/service/project.ts"
import { toast, useSivoConfirmDialog } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { editQueries } from "../../../../parts/chat-lists/index.ts"
import {
  getProductChatRoute,
  getProductProjectRoute,
  passByInHistory,
  useAppNavigationActions,
  useAppNavigationLocationGetter
} from "../../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../../service/query/index.ts"
import { forgetOnceClosed } from "../../../../talk/chat-actions/index.ts"
import { editProjectLists } from "./projectsInLists.ts"

/** Asks, and deletes the project then. Whoever has its page open goes on to a new chat. */
export function useAskToDeleteProject(): (
  project: Pick<Project, "id">,
  onDeleted?: () => void
) => void {
  const t = useTranslations()
  const { confirm } = useSivoConfirmDialog()
  const deleteProject = useDeleteProject()
  return (project, onDeleted) =>
    confirm({
      title: t("Projects.delete.title"),
      description: t("Projects.delete.description"),
      confirm: {
        label: t("General.confirm_dialog.delete"),
        isDestructive: true,
        onClick: () => deleteProject(project, onDeleted)
      }
    })
}

/**
 * The promise resolves after a failure too; only onDeleted tells a caller that the project is
 * gone.
 */
function useDeleteProject(): (
  project: Pick<Project, "id">,
  onDeleted?: () => void
) => Promise<void> {
  const t = useTranslations("Projects")
  const { push } = useAppNavigationActions()
  const getLocation = useAppNavigationLocationGetter()
  const { mutateAsync } = useMutation(procedureUtils.project.delete.mutationOptions(), queryClient)
  return async ({ id }, onDeleted) => {
    try {
      await mutateAsync({ id })
    } catch {
      toast.error(t("delete_failed"))
      return
    }
    // Read after the request, since the user may have gone to another page while it was under way.
    const { pathname } = getLocation()
    // The path begins with a slash, so the first part of the split is empty: "/x/y" gives "", "x"
    // and "y", and index 1 is "x".
    const productType = pathname.split("/")[1] as ProductType
    if (pathname === getProductProjectRoute(productType, id)) {
      push(getProductChatRoute(productType))
    }
    forgetProject(id)
    onDeleted?.()
  }
}

/**
 * Drops the project from the cached lists and sets projectId to null in the cached chats that
 * pointed to it; the chats themselves stay. The last chats are marked stale instead of edited, and
 * are read again where they are in use.
 */
function forgetProject(id: string): void {
  passByInHistory(id)
  editProjectLists((projects) => projects.filter((project) => project.id !== id))
  editQueries<ChatRecord>(queryClient, procedureUtils.chat.byId.pathKey(), (chat) =>
    chat.projectId === id ? { ...chat, projectId: null } : chat
  )
  // Its chats stand among the others from now on.
  void queryClient.invalidateQueries({ queryKey: procedureUtils.chat.last.pathKey() })
  forgetOnceClosed(procedureUtils.project.byId.queryKey({ id }))
}
