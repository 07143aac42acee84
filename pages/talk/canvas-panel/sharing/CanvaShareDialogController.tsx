import { useQuery } from "@tanstack/react-query"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { CanvasShareTarget } from "#shared/service/canva.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { useShareCanva, useUnshareCanva } from "../../../documents/canvas-data/index.ts"
import { copyShareLink } from "../../../parts/sharing/index.ts"
import { useClientEnv } from "../../../service/account/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { CanvaShareDialog } from "./CanvaShareDialog.tsx"
import { getCanvaShareStatus, toView } from "./canvaShareStatus.ts"

export interface CanvaShareDialogControllerProps {
  /** The version that others get to read. */
  readonly target: CanvasShareTarget
  /** What the document is called. */
  readonly title: string
  readonly onClose: () => void
}

/** Gives colleagues a link to a copy of a document, brings the copy up to date and takes it back. */
export function CanvaShareDialogController({
  target,
  title,
  onClose
}: CanvaShareDialogControllerProps) {
  const t = useTranslations("Chat.canvas.share_dialog")
  const serviceUrl = useClientEnv("WENDLE_URL")
  const getShareLink = (id: string) => toCanvaShareLink(id, serviceUrl)
  const shareQuery = useQuery(
    // It may have been changed since the dialog was open last.
    procedureUtils.canva.getSharedByCanvasId.queryOptions(target, { staleTime: 0 }),
    queryClient
  )
  const sharing = useShareCanva(target)
  const unsharing = useUnshareCanva(target)
  const { data: share } = shareQuery
  const status = getCanvaShareStatus({
    isSharePending: sharing.isPending,
    isShareQueryLoading: shareQuery.isPending,
    isUnsharePending: unsharing.isPending,
    getShareLink,
    share
  })

  const tellCopied = (isCopied: boolean): boolean => {
    if (isCopied) toast.success(t("success"))
    else toast.error(t("error"))
    return isCopied
  }
  const createOrUpdateLink = async (): Promise<boolean> => {
    const isUpdate = status.type === "shared" || status.type === "outdated"
    const link = sharing.mutateAsync().then(({ id }) => getShareLink(id))
    // At once: a page may write on the clipboard only during the click.
    const isCopied = await copyShareLink(link)
    try {
      await link
    } catch {
      toast.error(t(isUpdate ? "update_error" : "create_error"))
      return false
    }
    return tellCopied(isCopied)
  }
  const copyLink = async (): Promise<boolean> => {
    if (!share || !tellCopied(await copyShareLink(getShareLink(share.id)))) return false
    track(TrackingEventName.CANVA_SHARE_COPY_LINK, {
      share_id: share.id,
      chat_id: target.chatId,
      canva_id: target.canvasId,
      canva_version: target.canvasVersion
    })
    return true
  }
  const withdraw = async (): Promise<void> => {
    try {
      await unsharing.mutateAsync()
    } catch {
      toast.error(t("stop_error"))
    }
  }
  return (
    <CanvaShareDialog
      title={title}
      view={toView(status)}
      hasFailed={shareQuery.isError && share === undefined}
      onRetry={() => void shareQuery.refetch()}
      onCopyLink={() => void copyLink()}
      onCreateOrUpdateLink={() => void createOrUpdateLink()}
      onWithdraw={() => void withdraw()}
      onClose={onClose}
    />
  )
}

/** The service's website shows it, and so does the app. */
const toCanvaShareLink = (id: string, serviceUrl: string): string =>
  new URL(`/shared/canvas/${encodeURIComponent(id)}`, serviceUrl).href
