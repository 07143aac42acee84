/*
 * Connects the share dialog to the service. A query loads whether the chat has a copy, and two
 * mutations create one or switch it on and off. Their answers go into the cache entry that the
 * query reads, so the dialog below gets its new state as props without another request. Until the
 * first answer is there, a loader or a failure with a retry stands in its place.
 */
import { useMutation, useQuery } from "@tanstack/react-query"
import type { ChatRecord } from "#shared/records/chat/index.ts"
import { VISIBILITIES } from "#shared/records/chat/kinds.ts"
import type { SharedCopy } from "#shared/service/chatShare.ts"
import {
  LoadFailure,
  SivoDialogContent,
  SivoDialogTitle,
  SivoLoaderCentered
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { copyShareLink } from "../copyShareLink.ts"
import { ShareDialog } from "./ShareDialog.tsx"

export interface ChatShareDialogProps {
  readonly chat: Pick<ChatRecord, "id" | "projectId">
  /** What the chat is called. */
  readonly title: string
}

/** Publishes a copy of a chat under a link, and takes it back. Stands in a `SivoDialog`. */
export function ChatShareDialog(props: ChatShareDialogProps) {
  return (
    <SivoDialogContent>
      <Content {...props} />
    </SivoDialogContent>
  )
}

function Content({ chat, title }: ChatShareDialogProps) {
  const t = useTranslations("Chat.share_dialog")
  const { id: chatId, projectId } = chat
  const share = useQuery(procedureUtils.chatShare.get.queryOptions({ chatId }), queryClient)
  // Runs before `mutateAsync` resolves, so the cache holds the new copy by the time the dialog
  // goes on. The chat's own record is marked stale too, and nobody waits for it to load again.
  const showCopy = (copy: SharedCopy): void => {
    const queryKey = procedureUtils.chatShare.get.queryKey({ chatId })
    queryClient.setQueryData(queryKey, { exists: true, copy })
    void queryClient.invalidateQueries(procedureUtils.chat.byId.queryFilter({ id: chatId }))
  }
  const options = { onSuccess: showCopy }
  const create = useMutation(procedureUtils.chatShare.create.mutationOptions(options), queryClient)
  const toggle = useMutation(procedureUtils.chatShare.toggle.mutationOptions(options), queryClient)
  // Data comes before the error: when a later refetch fails, the dialog stays with what it knew.
  if (share.data) {
    const { data } = share
    // A private copy still exists. The dialog then shows no link, and the next click switches that
    // copy on instead of making a second one.
    return (
      <ShareDialog
        chatId={chatId}
        projectId={projectId}
        title={title}
        share={data}
        needsVisibilityResync={data.exists && data.copy.visibility === VISIBILITIES.PRIVATE}
        createShare={create.mutateAsync}
        toggleShare={toggle.mutateAsync}
        onCopyLink={copyShareLink}
      />
    )
  }
  return (
    <>
      <SivoDialogTitle>{t("title")}</SivoDialogTitle>
      {share.isError ? (
        <LoadFailure text={t("load_failed")} onRetry={() => void share.refetch()} />
      ) : (
        <div className="h-32">
          <SivoLoaderCentered />
        </div>
      )}
    </>
  )
}
