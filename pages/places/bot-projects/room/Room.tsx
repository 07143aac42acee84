/*
 * Loads a project's posts and shows them as one scrolling list with day marks and a line for what
 * is new. Posts first pass through viewerRows, which leaves those meant for the viewer, then
 * through roomItems, which adds the marks, and drawItem turns each item into a row for ChatShell.
 * If a link asks for a post that isn't there yet, an effect loads older pages until it turns up or
 * loading can't go on. ReadMark, at the end of the list, reports what has been read.
 */
import { useCallback, useEffect, useEffectEvent, useMemo, useState } from "react"
import {
  IconArrowDown,
  SivoButton,
  SivoDivider,
  SivoDividerLabel,
  SivoHoverCardGroup,
  SivoLoader,
  SivoLoaderCentered,
  useSivoStableCallback
} from "../../../base/design-system/index.ts"
import { useFormatter, useNow, useTranslations } from "../../../base/i18n/index.ts"
import { useDismissedPosts, useRoom, type Project } from "../../../bots/projects/index.ts"
import { calendarDaysBack, useDatesCopy } from "../../../parts/schedules/index.ts"
import type { AskedParam } from "../../../service/navigation/index.ts"
import { ChatShell, type EarlierHistory } from "../../../talk/scroll/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"
import { askedReply } from "../tabs/askedReply.ts"
import { useOpenProjectPanel } from "../tabs/useOpenProjectPanel.ts"
import { LeadWorkingRow } from "./LeadWorkingRow.tsx"
import { PostRow } from "./PostRow.tsx"
import { PrivateFrame } from "./PrivateFrame.tsx"
import { ReadMark } from "./ReadMark.tsx"
import { firstNewPostId, roomItems, type RoomItem } from "./roomItems.ts"
import { RoomLoadFailed } from "./RoomLoadFailed.tsx"
import { SpokenArrivals } from "./SpokenArrivals.tsx"
import { viewerRows } from "./viewerRows.ts"

interface RoomProps {
  readonly project: Project
  /** Another one with each post of the viewer. */
  readonly postedCount: number
  /** A link has led to this post. */
  readonly askedPost: AskedParam | null
  readonly onWrite: () => void
}

/** What people and bots have written, the newest at the end. */
export function Room({ project, postedCount, askedPost, onWrite }: RoomProps) {
  const t = useTranslations("Bots.room")
  const { projectId, viewerId } = useRoomHost()
  const { posts, older, loadOlder, isLoading, loadError } = useRoom(projectId)
  const { dismissed, dismiss } = useDismissedPosts()
  const open = useOpenProjectPanel()
  // Keeps one identity, so a new onWrite from the parent doesn't rebuild drawItem and with it the
  // rows.
  const write = useSivoStableCallback(onWrite)
  const rows = useMemo(() => viewerRows(posts, viewerId, dismissed), [posts, viewerId, dismissed])
  const { shown, privateGroupOf } = rows
  // The line stays where it was when the viewer came.
  const [absence] = useState(() => ({ readAt: project.lastReadAt, cameAt: Date.now() }))
  // The first new post is found from absence, not from the project itself, whose time of last
  // reading may move on while the room is open. Otherwise the line could jump or vanish under the
  // reader.
  const items = useMemo(
    () =>
      roomItems({
        posts: shown,
        privateGroupOf,
        firstNewId: firstNewPostId(shown, absence, viewerId)
      }),
    [shown, privateGroupOf, absence, viewerId]
  )
  // Searched among the shown posts, since a post that was loaded but isn't drawn gives the list
  // nothing to scroll to.
  const isFound = shown.some(({ id }) => id === askedPost?.value)
  // Only idle lets the search go on: while a page is loading a second isn't asked for, and after a
  // failure the reader decides whether to retry.
  const isSought = askedPost !== null && !isFound && older === "idle" && !isLoading
  // Page after page, until it is there.
  const seek = useEffectEvent(() => void loadOlder())
  // A new page brings a new oldest id, which runs the effect again for the next one. With posts 60
  // to 89 loaded and post 12 asked for, pages of 30 take two more rounds.
  const oldestId = posts[0]?.id
  useEffect(() => {
    // An empty room has no oldest post and so nothing before it to load.
    if (isSought && oldestId !== undefined) seek()
  }, [isSought, oldestId])

  // askedPost is among the dependencies because the glow is read from it; a new request must reach
  // the row even if the posts are unchanged.
  const drawItem = useCallback(
    (item: RoomItem) => {
      if (item.kind === "day") return <DayMark at={item.at} />
      if (item.kind === "new") return <NewLine />
      const { post, isContinued, opensPrivate } = item
      const row = (
        <PostRow
          post={post}
          isContinued={isContinued}
          glow={post.id === askedPost?.value ? askedPost.request : null}
          onReply={() => {
            // Set before the panel opens, so the request is already there when the thread is
            // drawn.
            askedReply.set(post.id)
            open({ kind: "thread", messageId: post.id })
          }}
          onWrite={write}
        />
      )
      // Null means that everybody can see the post. One for the viewer alone gets the frame, and
      // dismissing concerns just that post.
      return post.visibleTo === null ? (
        row
      ) : (
        <PrivateFrame isFirst={opensPrivate} onDismiss={() => dismiss(post.id)}>
          {row}
        </PrivateFrame>
      )
    },
    [open, write, askedPost, dismiss]
  )
  // Both early returns stand below the hooks, since React needs the same hooks to run in each
  // render.
  if (loadError) return <RoomLoadFailed title={t("load_failed")} loadError={loadError} />
  if (isLoading) return <SivoLoaderCentered />
  // After a failure loadWithinScreen is off, so scrolling near the start doesn't keep repeating a
  // call that has just failed. The button in Beginning then starts the next try.
  const earlierHistory: EarlierHistory =
    older === "none"
      ? { status: "none" }
      : { status: "available", loadWithinScreen: older !== "failed", load: loadOlder }
  // Posts that are pending or refused are passed over, so reading is reported up to one that has
  // gone through. If there is none, no ReadMark is drawn.
  const last = shown.findLast(({ delivery }) => delivery === "sent")
  return (
    <SivoHoverCardGroup>
      <div className="relative flex min-h-0 flex-1 flex-col">
        <ChatShell
          conversationKey={projectId}
          label={t("label", { project: project.name })}
          items={items}
          getItemKey={keyOf}
          renderItem={drawItem}
          requestKey={postedCount}
          placement={
            askedPost && isFound ? { itemKey: askedPost.value, request: askedPost.request } : null
          }
          earlierHistory={earlierHistory}
          contentStartSlot={<Beginning older={older} onRetry={loadOlder} />}
          contentEndSlot={
            <>
              {project.lead.state === "working" && (
                <LeadWorkingRow name={project.lead.name ?? t("lead.tag")} />
              )}
              {last && <ReadMark key={last.id} projectId={projectId} postId={last.id} />}
            </>
          }
          renderFloatingSlot={({ isAtEnd, scrollToEnd }) =>
            !isAtEnd && (
              <SivoButton
                variant="secondary"
                size="sm"
                icon={IconArrowDown}
                onClick={() => {
                  // At the end of the list this button disappears, so the viewer is led on to
                  // where one writes.
                  scrollToEnd()
                  write()
                }}
              >
                {t("to_end")}
              </SivoButton>
            )
          }
        />
        <SpokenArrivals posts={shown} />
      </div>
    </SivoHoverCardGroup>
  )
}

/**
 * Stands outside the component, so ChatShell gets the same function in each render.
 */
const keyOf = ({ key }: RoomItem): string => key

function DayMark({ at }: { readonly at: number }) {
  const format = useFormatter()
  const dates = useDatesCopy()
  const t = useTranslations("Bots.room")
  // Renewed each minute, so today turns into yesterday soon after midnight even if nothing is
  // posted.
  const now = useNow({ updateInterval: 60_000 }).getTime()
  // Counts calendar days, not spans of 24 hours: a post from 23:50 is one day back at 00:10.
  const daysBack = calendarDaysBack(at, now, dates)
  // Both numbers are spelled out because a post dated ahead of this clock could give a negative
  // count. That one gets its full date, not the word for yesterday.
  const isNear = daysBack === 0 || daysBack === 1
  return (
    <SivoDivider className={markClasses}>
      <SivoDividerLabel>
        {isNear
          ? t(daysBack === 0 ? "today" : "yesterday")
          : format.dateTime(at, { weekday: "long", day: "numeric", month: "long" })}
      </SivoDividerLabel>
    </SivoDivider>
  )
}

/**
 * Shared by the day mark and the line for what is new, so the two keep the same width.
 */
const markClasses =
  "mx-auto w-[min(var(--measure),100%-2*(var(--hang)+var(--rail,16px)))] py-2 text-ui-xs text-subtle"

/** Below it stands what others have written meanwhile. */
function NewLine() {
  const t = useTranslations("Bots.room")
  return (
    <SivoDivider data-new-line="" className={markClasses}>
      <SivoDividerLabel>
        <span className="flex items-center gap-1.5 font-medium text-default">
          <span aria-hidden className="size-1.75 rounded-full bg-ribbon" />
          {t("new")}
        </span>
      </SivoDividerLabel>
    </SivoDivider>
  )
}

interface BeginningProps {
  readonly older: "none" | "idle" | "loading" | "failed"
  readonly onRetry: () => Promise<void>
}

/**
 * Draws something only while older posts are loading or after that has failed. In the idle state
 * nothing is needed, since ChatShell has been given the function that loads more.
 */
function Beginning({ older, onRetry }: BeginningProps) {
  const t = useTranslations("Bots.room")
  if (older === "loading") {
    return (
      <div className="grid h-10 place-items-center">
        <SivoLoader size="sm" aria-label={t("loading_older")} />
      </div>
    )
  }
  if (older === "failed") {
    return (
      <p className="flex items-center justify-center gap-2 py-2 text-ui-sm text-muted">
        {t("older_failed")}
        <SivoButton variant="ghost" size="sm" onClick={() => void onRetry()}>
          {t("retry")}
        </SivoButton>
      </p>
    )
  }
  return null
}
