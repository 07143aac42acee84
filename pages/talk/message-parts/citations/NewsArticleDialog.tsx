/*
 * Shows a news article in a dialog and loads its text. The parent decides what is open: a
 * reference opens the dialog and starts the query, and closing only calls onClose, after which the
 * parent has to pass null. Skeleton lines stand in until the paragraphs arrive, and a failed load
 * offers another try.
 */
import { skipToken, useQuery } from "@tanstack/react-query"
import type { MessageReference } from "#shared/records/chat/index.ts"
import {
  LoadFailure,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogTitle,
  SivoSkeleton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import type { MessageData } from "./ReferencesPanelContext.tsx"
import { SourceOrigin } from "./SourceOrigin.tsx"

export interface NewsArticleDialogProps {
  /** Null while none is open. */
  readonly reference: MessageReference | null
  /** The answer that cites it: who has the answer may read the article. */
  readonly message: MessageData
  /**
   * Called when the dialog asks to close. A request to open is ignored, as only a reference can do
   * that.
   */
  readonly onClose: () => void
}

/** An article of a news agency. It has no address on the web. */
export function NewsArticleDialog({ reference, message, onClose }: NewsArticleDialogProps) {
  const t = useTranslations("Chat.references")
  const { chatId, id: messageId, version: messageVersion } = message
  // The skipToken keeps the query idle while no article is open. For these references the url
  // field carries the article's id. With an infinite staleTime an article that is still cached
  // opens again without another request.
  const { data, isError, refetch } = useQuery(
    procedureUtils.news.article.queryOptions(
      reference ? { articleId: reference.url ?? "", chatId, messageId, messageVersion } : skipToken,
      { staleTime: Infinity }
    ),
    queryClient
  )
  return (
    <SivoDialog open={reference !== null} onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent className="max-w-150">
        <SivoDialogTitle dir="auto">{reference?.title}</SivoDialogTitle>
        <SivoDialogDescription>
          {reference && <SourceOrigin reference={reference} />}
        </SivoDialogDescription>
        {isError ? (
          <LoadFailure text={t("article_failed")} onRetry={() => void refetch()} />
        ) : (
          <div
            aria-busy={!data}
            className="flex max-h-[60vh] flex-col gap-3 overflow-y-auto text-read-sm select-text"
          >
            {data?.paragraphs.map((paragraph) => (
              <p key={paragraph} dir="auto">
                {paragraph}
              </p>
            )) ??
              skeletonWidths.map((width) => (
                <SivoSkeleton key={width} className={`h-4 ${width}`} />
              ))}
          </div>
        )}
      </SivoDialogContent>
    </SivoDialog>
  )
}

/**
 * The widths are also the React keys of the lines, so they must differ. Standing below the
 * component is fine, as the list is read only when it renders, after the module has run.
 */
const skeletonWidths = ["w-full", "w-11/12", "w-4/5", "w-2/3"]
