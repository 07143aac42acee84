/*
 * Lists the executions of one task and links each to its chat once it has one. The query keeps the
 * loaded pages, which are flattened into one list, and reaching the foot of that list fetches the
 * next page. Skeleton, empty text, list and failure each have their own condition, so a failure
 * can appear below runs that are already shown.
 */
import { useInfiniteQuery } from "@tanstack/react-query"
import type { TaskExecution } from "#shared/records/scheduled-tasks/taskRecord.ts"
import {
  LoadFailure,
  SivoListGroup,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  useScrollTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getProductChatRoute, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { BleedListView } from "../../../service/routes/index.ts"
import { taskExecutionsRead } from "../reads.ts"
import { TaskRunsSkeleton } from "../taskSkeletons.tsx"
import { useRunTime } from "../useRunTime.ts"
import { PageSection } from "./PageSection.tsx"
import { TaskExecutionStatusIcon } from "./TaskExecutionStatusIcon.tsx"

export interface TaskRunsProps {
  readonly taskId: string
  /** In milliseconds: how soon something may have changed. */
  readonly refreshMs: number
}

/** What the task has done, and the way to each chat. */
export function TaskRuns({ taskId, refreshMs }: TaskRunsProps) {
  const t = useTranslations("Tasks.executions")
  // Each refetch of an infinite query reads all loaded pages again, so they stay in line with each
  // other when a new run pushes older ones down.
  const { data, isError, refetch, hasNextPage, isFetchingNextPage, fetchNextPage } =
    useInfiniteQuery(
      {
        ...taskExecutionsRead(procedureUtils, taskId),
        staleTime: 0,
        refetchInterval: refreshMs
      },
      queryClient
    )
  // Undefined until the first page arrives, which is not the same as empty: undefined without an
  // error shows the skeleton, [] shows the no_runs text.
  const runs = data?.pages.flatMap(({ items }) => items)
  // Retrying fetches the next page if there are runs and more to come, and otherwise reads the
  // list again. ReadMore is gone during a fetch and after an error, so a failed page is not
  // requested in a loop from here. Its key is the number of runs, so it starts afresh when a page
  // has made the list longer.
  return (
    <PageSection title={t("runs")}>
      {!runs && !isError && <TaskRunsSkeleton />}
      {runs?.length === 0 && <p className="text-ui-sm text-muted">{t("no_runs")}</p>}
      {runs && runs.length > 0 && (
        <BleedListView>
          <SivoListGroup>
            {runs.map((run) => (
              <Run key={run.id} run={run} />
            ))}
          </SivoListGroup>
        </BleedListView>
      )}
      {isError && (
        <LoadFailure
          text={t("runs_failed")}
          onRetry={() => void (runs && hasNextPage ? fetchNextPage() : refetch())}
        />
      )}
      {runs && hasNextPage && !isFetchingNextPage && !isError && (
        <ReadMore key={runs.length} onReached={() => void fetchNextPage()} />
      )}
    </PageSection>
  )
}

/**
 * A component of its own, so that the scroll hook lives exactly as long as the strip it watches.
 */
function ReadMore({ onReached }: { readonly onReached: () => void }) {
  const { bottomScrollTriggerRef } = useScrollTrigger({ onBottomScrollReached: onReached })
  return <div ref={bottomScrollTriggerRef} className="h-8" />
}

function Run({ run }: { readonly run: TaskExecution }) {
  const t = useTranslations("Tasks.executions")
  const getTime = useRunTime()
  const { push } = useAppNavigationActions()
  const { chatId, productType, status, reason, executedAt } = run
  // The reason text is given a string in any case: "none" when the reason names no connector.
  const connector = reason?.connectorName ?? "none"
  // A run without a chat cannot be opened: for a null chatId the spread adds nothing, and the item
  // gets no onClick at all.
  return (
    <SivoListItem
      {...(chatId !== null && { onClick: () => push(getProductChatRoute(productType, chatId)) })}
    >
      <SivoListItemLeading>
        <TaskExecutionStatusIcon status={status} />
      </SivoListItemLeading>
      <SivoListItemContent direction="column">
        <SivoListItemLabel>{getTime(executedAt)}</SivoListItemLabel>
        <SivoListItemDescription>
          {t(`status.${status}`)}
          {reason && ` · ${t(`reason.${reason.type}`, { connector })}`}
        </SivoListItemDescription>
      </SivoListItemContent>
    </SivoListItem>
  )
}
