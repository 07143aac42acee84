/*
 * Shows the folders allowed for one project and removes them one at a time. The list comes from a
 * query keyed by the project's id, and a removal writes the folders it gets back into that same
 * query entry, so the list changes without a second read. Until there is data, a failed read shows
 * a retry and a running one a skeleton.
 */
import { useQuery } from "@tanstack/react-query"
import { useState } from "react"
import { LoadFailure, SivoSkeleton, toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import { usePageLocalFolderApi } from "../desktop/usePageLocalFolderApi.ts"
import { LocalFolderRow } from "../menu/LocalFolderRow.tsx"

/** Folders that people have allowed for a whole project, and the way to take them back. */
export function ProjectFoldersList({ projectId }: { readonly projectId: string }) {
  const t = useTranslations("Chat.chat_input.local_folder")
  const { api } = usePageLocalFolderApi(true)
  const queryKey = ["desktop", "projectFolders", projectId]
  const {
    data: folders,
    isError,
    refetch
  } = useQuery(
    {
      queryKey,
      queryFn: () => api!.getProjectFolders(projectId),
      enabled: api !== null,
      // Answers to questions of the assistant add to them.
      staleTime: 0
    },
    queryClient
  )
  const [isBusy, setBusy] = useState(false)
  const remove = async (folderId: string): Promise<void> => {
    setBusy(true)
    try {
      // Both the query and this write must use the same key, or the removed row would stay.
      queryClient.setQueryData(queryKey, await api!.removeProjectFolder(projectId, folderId))
    } catch {
      toast.error(t("remove_failed"))
    }
    // Reached after a failure too, since the catch swallows the error; otherwise the rows would
    // stay busy.
    setBusy(false)
  }
  if (!folders && isError) {
    return <LoadFailure text={t("not_read")} onRetry={() => void refetch()} />
  }
  if (!folders) return api && <SivoSkeleton className="h-7" />
  if (folders.length === 0) {
    return <p className="text-ui-sm text-muted">{t("nothing_in_project")}</p>
  }
  return (
    <div className="-mx-2">
      {folders.map((folder) => (
        <LocalFolderRow
          key={folder.folderId}
          folder={folder}
          isBusy={isBusy}
          onRemove={() => void remove(folder.folderId)}
        />
      ))}
    </div>
  )
}
