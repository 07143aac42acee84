/*
 * Shows an article in a dialog, fetched on behalf of the answer that cites it. A reference opens
 * the dialog and starts the query; without one the dialog is closed and nothing is asked.
 * Placeholder bars stand in for the text until it arrives, and a failure brings a message with a
 * button that asks again.
 */
import { skipToken, useQuery } from "@tanstack/react-query"
import type { MessageReference } from "#shared/records/chat/index.ts"
import {
  SivoButton,
  SivoDialog,
  SivoDialogContent,
  SivoDialogDescription,
  SivoDialogTitle,
  SivoSkeleton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { SourceOrigin } from "../citations/SourceOrigin.tsx"
import type { MessageData } from "./ReferencesPanelContext.tsx"

export interface NewsArticleDialogProps {
  /** Null while none is open. */
  readonly reference: MessageReference | null
  /** The answer that cites it: who has the answer may read the article. */
  readonly message: MessageData
  readonly onClose: () => void
}

/** An article of a news agency. It has no address on the web. */
export function NewsArticleDialog({ reference, message, onClose }: NewsArticleDialogProps) {
  const t = useTranslations("Chat.references")
  const { chatId, id: messageId, version: messageVersion } = message
  // `skipToken` holds the query back while no article is open. With an infinite `staleTime`, an
  // article that is still cached is not fetched again on reopening. The answer's ids and version
  // are part of the input, so the same article cited by another answer is a query of its own.
  const { data, isError, refetch } = useQuery(
    procedureUtils.news.article.queryOptions(
      reference ? { articleId: reference.url ?? "", chatId, messageId, messageVersion } : skipToken,
      { staleTime: Infinity }
    ),
    queryClient
  )
  // The dialog has no open state of its own: a wish to close only calls `onClose`, and the caller
  // must then set `reference` to null. The bars depend on missing data, so an article with an
  // empty list of paragraphs shows an empty body.
  return (
    <SivoDialog open={reference !== null} onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoDialogContent className="max-w-150">
        <SivoDialogTitle dir="auto">{reference?.title}</SivoDialogTitle>
        <SivoDialogDescription>
          {reference && <SourceOrigin reference={reference} />}
        </SivoDialogDescription>
        {isError ? (
          <div role="alert" className="flex flex-col items-start gap-3 text-ui-md">
            {t("article_failed")}
            <SivoButton variant="secondary" onClick={() => void refetch()}>
              {t("try_again")}
            </SivoButton>
          </div>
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
 * Each width is also a React key, so no two may be equal. It may stand below the component because
 * it is read only on rendering, after the module has run.
 */
const skeletonWidths = ["w-full", "w-11/12", "w-4/5", "w-2/3"]
