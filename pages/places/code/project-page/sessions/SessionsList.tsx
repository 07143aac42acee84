/*
 * Draws a project's sessions under a select that switches between three views. The select's value
 * lives in the outer component, and the part below it is keyed by that value, so each switch
 * mounts a fresh list. That part asks for the pages and shows a skeleton, a failure or an empty
 * state until there are sessions to hand on. The rows are then laid out as one section or as one
 * per status, and an unseen trigger after them asks for the next page as the reader nears the end.
 */
import { useEffect, useMemo, useState } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import {
  LoadFailure,
  LongSections,
  SivoListGroup,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemTrailing,
  SivoListView,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  useScrollTrigger,
  useSivoStableCallback
} from "../../../../base/design-system/index.ts"
import { useNow, useTranslations } from "../../../../base/i18n/index.ts"
import { useListProjects } from "../../../../coding/projects/index.ts"
import {
  useListSessions,
  getSessionHref,
  SessionStatusIcon
} from "../../../../coding/session-lists/index.ts"
import { tryCodeAgain } from "../../../../service/code-procedures/index.ts"
import { useAppNavigationActions } from "../../../../service/navigation/index.ts"
import { getSessionRowEnterDelay, groupByStatus, STATUS_GROUP_LABEL_KEYS } from "./sessionGroups.ts"
import { renderCreatedName, renderPlainName, SessionRow } from "./SessionRow.tsx"
import { SessionsListEmptyState } from "./SessionsListEmptyState.tsx"

/**
 * The order here is the order in the select. Each name is also the last part of a `views.` text
 * key, so a new view needs a text as well.
 */
const views = ["latest", "status", "archived"] as const
type View = (typeof views)[number]

interface SessionsListProps {
  readonly projectId: string
  /** Whether a session can begin above the list. */
  readonly canBegin: boolean
}

/** All sessions of a project, however many: pages are read, and rows drawn, as far as somebody looks. */
export function SessionsList(props: SessionsListProps) {
  const t = useTranslations("Code.project.sessions_list")
  // Held above the keyed list, so the choice outlives the remount that it causes.
  const [view, setView] = useState<View>("latest")
  return (
    <div className="flex flex-col">
      <SivoSelect value={view} onValueChange={(next) => setView(next as View)}>
        <SivoSelectTrigger size="sm" aria-label={t("view")} className="z-1 -mb-7 w-fit self-end" />
        <SivoSelectContent align="end">
          {views.map((each) => (
            <SivoSelectItem key={each} value={each}>
              {t(`views.${each}`)}
            </SivoSelectItem>
          ))}
        </SivoSelectContent>
      </SivoSelect>
      <ListedSessions {...props} key={view} view={view} />
    </div>
  )
}

function ListedSessions({
  projectId,
  canBegin,
  view
}: SessionsListProps & { readonly view: View }) {
  const t = useTranslations("Code.project.sessions_list")
  // "latest" and "status" make the same request and differ only in how the rows are grouped;
  // "archived" adds one more option to it.
  const { data, isError, hasNextPage, isFetchingNextPage, fetchNextPage, refetch } =
    useListSessions(projectId, "all", {
      includePinned: true,
      ...(view === "archived" && { includeArchived: true })
    })
  // Data is looked at before the error, so a failure that comes when sessions are already at hand
  // leaves the rows standing.
  if (!data) {
    return isError ? (
      <LoadFailure
        text={t("failed")}
        onRetry={() => void tryCodeAgain(refetch)}
        className="mt-10 mb-3"
      />
    ) : (
      <SessionsListSkeleton />
    )
  }
  if (data.length === 0) {
    const description = canBegin ? t("empty_description") : undefined
    return <SessionsListEmptyState title={t("empty")} description={description} />
  }
  // The trigger goes away while a page is being fetched and is keyed by the number of rows: when
  // 50 rows become 100, a new trigger is mounted rather than one that has already been reached.
  return (
    <>
      <SessionRows sessions={data} view={view} hasMore={hasNextPage} />
      {hasNextPage && !isFetchingNextPage && (
        <ReadMore key={data.length} readMore={() => void fetchNextPage()} />
      )}
    </>
  )
}

interface SessionRowsProps {
  readonly sessions: readonly CodeSession[]
  readonly view: View
  /**
   * Handed on only to status sections: they are grouped from the sessions read so far, so a later
   * page can still add to any of them.
   */
  readonly hasMore: boolean
}

function SessionRows({ sessions, view, hasMore }: SessionRowsProps) {
  const t = useTranslations("Code.project.sessions_list")
  const { push } = useAppNavigationActions()
  // One clock for all rows, renewed each minute, so their times are reckoned from the same moment.
  const now = useNow({ updateInterval: 60_000 })
  const { data: projects = noProjects } = useListProjects()
  const open = useSivoStableCallback((session: CodeSession) => push(getSessionHref(session)))
  const enterIndexes = useEnterIndexes(sessions)
  // "latest" and "archived" give a single section whose heading is hidden; "status" gives one for
  // each status that has sessions. `now` is not used here, so the minute's tick does not build the
  // sections anew.
  const sections = useMemo(() => {
    if (view !== "status") {
      return [{ key: view, title: t(`views.${view}`), isHeadingHidden: true, items: sessions }]
    }
    return groupByStatus(sessions).map(({ status, sessions: items }) => ({
      key: status,
      title: t(`status.${STATUS_GROUP_LABEL_KEYS[status]}`),
      icon: <SessionStatusIcon status={status} />,
      hasMore,
      items
    }))
  }, [sessions, view, hasMore, t])
  return (
    <LongSections
      columns={1}
      sections={sections}
      getKey={({ id }) => id}
      renderRow={(session) => (
        <SessionRow
          session={session}
          renderName={view === "status" ? renderPlainName : renderCreatedName}
          enterDelayMs={enterIndexes && getSessionRowEnterDelay(enterIndexes.get(session.id) ?? 0)}
          projects={projects}
          now={now}
          onOpen={open}
        />
      )}
    />
  )
}

/**
 * Kept outside the component so that the fallback is the same array on every render while the
 * projects are not there yet.
 */
const noProjects: readonly never[] = []

/** After that nothing comes in any more: what is scrolled into sight was there before. */
const enteringMs = 500

/** The places of the rows that the list begins with, for as long as they come in. */
function useEnterIndexes(sessions: readonly CodeSession[]) {
  // Only the first 40 sessions at mount get a place, as the initializer runs once. While the map
  // stands, place 3 waits 60 ms and places from 12 on wait 240 ms; a row that is not in the map
  // counts as place 0 and does not wait.
  const [indexes, setIndexes] = useState<ReadonlyMap<string, number> | undefined>(
    () => new Map(sessions.slice(0, 40).map(({ id }, index) => [id, index]))
  )
  // The timer hands `undefined` to the setter, which drops the map, and rows drawn later get no
  // delay at all. With no dependencies, a new page does not start the time again.
  useEffect(() => {
    const timer = setTimeout(setIndexes, enteringMs, undefined)
    return () => clearTimeout(timer)
  }, [])
  return indexes
}

/** Reaches up into the list, so that the next page is there before the last row is seen. */
function ReadMore({ readMore }: { readonly readMore: () => void }) {
  const onBottomScrollReached = useSivoStableCallback(readMore)
  const { bottomScrollTriggerRef } = useScrollTrigger({ onBottomScrollReached })
  // The negative margin equals the height, so the trigger lies over the last rows and adds no
  // length to the list. Without `pointer-events-none` it would catch the clicks meant for those
  // rows.
  return <div ref={bottomScrollTriggerRef} className="pointer-events-none -mt-200 h-200 shrink-0" />
}

/**
 * The words serve only as React keys; how many there are sets the number of placeholder rows.
 */
const skeletonRows = ["first", "second", "third", "fourth", "fifth"]

export const SessionsListSkeleton = () => (
  <SivoListView skeleton className="pt-8">
    <SivoListGroup>
      {skeletonRows.map((row) => (
        <SivoListItem key={row}>
          <SivoListItemContent direction="column">
            <SivoListItemLabel />
            <SivoListItemDescription />
          </SivoListItemContent>
          <SivoListItemTrailing />
        </SivoListItem>
      ))}
    </SivoListGroup>
  </SivoListView>
)
