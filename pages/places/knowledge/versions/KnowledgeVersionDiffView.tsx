/*
 * Reads the content of an earlier version and compares it with the document as it stands. Until
 * the content is there it shows a placeholder or a failure with a retry. After that it hands both
 * texts to the difference view, together with the buttons to restore the version or to close.
 */
import { useQuery } from "@tanstack/react-query"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import type { KnowledgeDocument, KnowledgeVersion } from "#shared/service/knowledgeBase.ts"
import { LoadFailure, SivoButton, SivoSkeleton } from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { track } from "../../../base/telemetry/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { DifferenceView } from "./DifferenceView.tsx"
import { useApplyKnowledgeVersion } from "./useApplyKnowledgeVersion.ts"

/**
 * onClose is called by the button beside a failure, by the one in the heading, and after the
 * version has been applied.
 */
export interface KnowledgeVersionDiffViewProps {
  readonly document: KnowledgeDocument
  /** The earlier one. */
  readonly version: KnowledgeVersion
  readonly onClose: () => void
}

/** What has changed since a version, and the way back to it. */
export function KnowledgeVersionDiffView({
  document,
  version,
  onClose
}: KnowledgeVersionDiffViewProps) {
  const t = useTranslations("Knowledge.versions")
  const format = useFormatter()
  const { path } = document.target
  const { apply, isApplying } = useApplyKnowledgeVersion(document)
  // With an infinite staleTime a version that was read once is not fetched again while it is in
  // the cache.
  const { data, isError, isFetching, refetch } = useQuery(
    procedureUtils.knowledgeBase.readVersion.queryOptions(
      { path, versionId: version.id },
      { staleTime: Infinity }
    ),
    queryClient
  )
  if (!data) {
    // The placeholder also covers a retry: the failure shows only once a read has failed and no
    // other is running.
    if (!isError || isFetching) return <SivoSkeleton className="h-4 w-3/5" />
    return (
      <div className="flex flex-wrap items-center gap-3">
        <LoadFailure text={t("read_failed")} onRetry={() => void refetch()} />
        <SivoButton variant="ghost" size="sm" onClick={onClose}>
          {t("back")}
        </SivoButton>
      </div>
    )
  }
  const { content } = data
  // Tracked before the attempt, so it counts clicks and not successes. The topic is the first
  // segment of the route, or null for a document whose route has none.
  const goBack = async (): Promise<void> => {
    track(TrackingEventName.KNOWLEDGE_VERSION_APPLY_CLICKED, {
      operation: "restore",
      topic_id: document.routePath[0] ?? null,
      version_id: version.id
    })
    // Closes only if applying has worked; otherwise the comparison stays open and the button can
    // be used again.
    if (await apply({ versionId: version.id, content })) onClose()
  }
  // The version is the old text and the document the new one, so what is marked as added has come
  // since that version. A read-only document gets no button to apply it.
  return (
    <DifferenceView
      oldContent={content}
      newContent={document.content}
      path={path}
      title={t("since", {
        date: format.dateTime(version.createdAt, { dateStyle: "long", timeStyle: "short" })
      })}
      actions={
        <>
          {!document.readOnly && (
            <SivoButton size="sm" isLoading={isApplying} onClick={() => void goBack()}>
              {t("apply")}
            </SivoButton>
          )}
          <SivoButton variant="ghost" size="sm" onClick={onClose}>
            {t("close")}
          </SivoButton>
        </>
      }
    />
  )
}
