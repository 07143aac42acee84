/*
 * Shows the latest notice about the documents, with the names of files that were not added. Work
 * in progress stays and can't be dismissed, lasting notices stay until somebody dismisses them,
 * and the others call onDismiss after PASSING_NOTICE_MS. The bar holds no state of its own: the
 * notice belongs to the owner, who learns through onDismiss that it should go.
 */
import { useEffect } from "react"
import { cn, IconXmark, SivoButton } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  isLastingNotice,
  MAX_UPLOAD_FILES,
  type DocumentsNotice
} from "../../../bots/documents/index.ts"

/** In milliseconds. What did not go as it was asked stays. */
const PASSING_NOTICE_MS = 6000

interface NoticeBarProps {
  readonly notice: DocumentsNotice | null
  readonly onDismiss: () => void
}

/** Says what became of the last thing that somebody did with the documents. */
export function NoticeBar({ notice, onDismiss }: NoticeBarProps) {
  const t = useTranslations("Bots.documents_view")
  // These two report work that is still going on, so they get neither a timer nor a button to
  // dismiss them.
  const isAtWork = notice?.kind === "reading" || notice?.kind === "uploading"
  const isLasting = notice !== null && isLastingNotice(notice)
  // Only some kinds of notice have this list. No notice, a kind without it and a missing value all
  // give an empty array, so its length can be read below.
  const notAdded = (notice && "notAdded" in notice && notice.notAdded) || []
  useEffect(() => {
    // A new notice clears the timer of the one before and gets its full time: one that arrives
    // after 4 seconds stays until second 10. A new onDismiss restarts the timer as well, so the
    // owner should keep that function the same between renders.
    if (!notice || isAtWork || isLasting) return undefined
    const timer = setTimeout(onDismiss, PASSING_NOTICE_MS)
    return () => clearTimeout(timer)
  }, [notice, isAtWork, isLasting, onDismiss])
  // The status element is there without a notice too, because screen readers announce changes
  // inside a live region more reliably than a region that appears together with its words.
  return (
    <div role="status" className="mx-auto w-full max-w-[calc(var(--measure)+32px)] px-4">
      {notice && (
        <div
          className={cn(
            "mb-2 flex items-start gap-2 rounded-card-md border border-default bg-card-subtle px-3 py-2 text-ui-sm",
            isLasting && "border-(--text-warning)"
          )}
        >
          <div className="min-w-0 flex-1 py-0.5 wrap-anywhere">
            <NoticeWords notice={notice} />
            {notAdded.length > 0 && (
              <>
                {notice.kind !== "partly_uploaded" && <p className="mt-1">{t("not_added")}</p>}
                <ul className="mt-1 max-h-32 list-disc overflow-auto ps-5 text-muted">
                  {notAdded.map((name, place) => (
                    // oxlint-disable-next-line react/no-array-index-key -- two files may have one name
                    <li key={place}>
                      <bdi>{name}</bdi>
                    </li>
                  ))}
                </ul>
              </>
            )}
          </div>
          {!isAtWork && (
            <SivoButton
              variant="ghost"
              size="xs"
              icon={IconXmark}
              aria-label={t("dismiss")}
              onClick={onDismiss}
            />
          )}
        </div>
      )}
    </div>
  )
}

/**
 * Picks the sentence by kind, which is mostly the translation key as well. Kinds with other values
 * than a name have their own case.
 */
function NoticeWords({ notice }: { readonly notice: DocumentsNotice }) {
  const t = useTranslations("Bots.documents_view.notice")
  switch (notice.kind) {
    case "too_many":
      return t("too_many", { limit: MAX_UPLOAD_FILES })
    case "uploading":
      return t("uploading", { done: notice.done, total: notice.names.length })
    // The count lets the translation tell one file from several. The first name is for the wording
    // about a single file, and an empty list gives an empty name.
    case "uploaded": {
      const { names, folder } = notice
      return t("uploaded", { count: names.length, name: names[0] ?? "", folder })
    }
    case "partly_uploaded": {
      const { added, total, folder } = notice
      return t("partly_uploaded", { added, total, folder })
    }
    case "action_failed":
      return t(`action_failed.${notice.action}`, { name: notice.name })
    case "reading":
    case "moved":
      return t(notice.kind)
    case "renamed":
      return t("renamed", { name: notice.name, to: notice.to })
    case "copied":
      return t("copied", { copy: notice.copy })
    case "folder_created":
    case "exists":
      return t(notice.kind, { name: notice.name, folder: notice.folder })
    // Takes the remaining kinds, which need to have a name: a new kind without one fails the type
    // check here and wants its own case.
    default:
      return t(notice.kind, { name: notice.name })
  }
}
