/*
 * Draws the share dialog from a `CanvaShareView` and hands each press to a callback, without any
 * state of its own. If the load has failed, a retry takes the place of everything below the
 * description. Otherwise one main button copies, updates or creates the link, and a second one
 * withdraws it where there is a link.
 */
import {
  IconLink,
  LoadFailure,
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogTitle
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { ShareLinkCard, ShareNote } from "../../../parts/sharing/index.ts"
import type { CanvaShareView } from "./canvaShareStatus.ts"

export interface CanvaShareDialogProps {
  readonly title: string
  readonly view: CanvaShareView
  /** The service doesn't say whether the document is shared. */
  readonly hasFailed: boolean
  readonly onRetry: () => void
  readonly onCopyLink: () => void
  /**
   * One callback for both; only the button's label tells them apart.
   */
  readonly onCreateOrUpdateLink: () => void
  readonly onWithdraw: () => void
  readonly onClose: () => void
}

export function CanvaShareDialog({
  title,
  view: { isShared, isSettled, link, primaryAction, isOutdated },
  hasFailed,
  onRetry,
  onCopyLink,
  onCreateOrUpdateLink,
  onWithdraw,
  onClose
}: CanvaShareDialogProps) {
  const t = useTranslations("Chat.canvas.share_dialog")
  // `primaryAction` is "copy" for an unshared document too, so `isShared` has to be tested with
  // it, or the button would offer a link that doesn't exist. While a link is being created both
  // hold, and the button already reads "copy" but is still loading.
  const isCopy = isShared && primaryAction === "copy"
  // Open for as long as it is mounted: closing only calls `onClose`, and the parent has to take it
  // away.
  return (
    <SivoDialog open onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent>
        <SivoDialogTitle>{t("title")}</SivoDialogTitle>
        <SivoDialogDescription>{t("description")}</SivoDialogDescription>
        {hasFailed ? (
          <LoadFailure text={t("load_failed")} onRetry={onRetry} />
        ) : (
          <>
            <ShareLinkCard title={title} link={link || null} linkLabel={t("link")} />
            <ShareNote isOpen={isOutdated}>{t("outdated_info.description")}</ShareNote>
            <div className="flex flex-wrap justify-end gap-2">
              {link !== "" && (
                <SivoButton variant="secondary" isDisabled={!isSettled} onClick={onWithdraw}>
                  {t("stop")}
                </SivoButton>
              )}
              <SivoButton
                icon={IconLink}
                isLoading={!isSettled}
                onClick={isCopy ? onCopyLink : onCreateOrUpdateLink}
              >
                {t(isCopy ? "copy" : isShared ? "update" : "create")}
              </SivoButton>
            </div>
          </>
        )}
      </SivoDialogContent>
    </SivoDialog>
  )
}
