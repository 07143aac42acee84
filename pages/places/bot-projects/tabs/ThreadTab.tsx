import { useCallback, useEffect, useRef } from "react"
import { SivoHoverCardGroup } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRoomThread } from "../../../bots/projects/index.ts"
import { usePageStore } from "../../../service/account-change/index.ts"
import type { ChatInputHandle } from "../../../talk/composer/index.ts"
import { ProjectComposer } from "../composer/ProjectComposer.tsx"
import { useRoomHost } from "../page/RoomHost.tsx"
import { PostRow } from "../room/PostRow.tsx"
import { ReadMark } from "../room/ReadMark.tsx"
import { RoomLoadFailed } from "../room/RoomLoadFailed.tsx"
import { SpokenArrivals } from "../room/SpokenArrivals.tsx"
import { joinsRun } from "../room/viewerRows.ts"
import { askedReply } from "./askedReply.ts"
import { ThreadSkeleton } from "./TabSkeletons.tsx"
import { useScrolledToEnd } from "./useScrolledToEnd.ts"

interface ThreadTabProps {
  readonly messageId: string
  readonly isVisible: boolean
}

/** One post and what was said about it. */
export function ThreadTab({ messageId, isVisible }: ThreadTabProps) {
  const t = useTranslations("Bots.room")
  const { projectId } = useRoomHost()
  const { parent, replies, loadError } = useRoomThread(projectId, messageId)
  const viewport = useScrolledToEnd(replies.length)
  const input = useRef<ChatInputHandle>(null)
  const write = useCallback(() => input.current?.focus(), [])
  const isAsked = usePageStore(askedReply) === messageId && parent !== undefined
  useEffect(() => {
    if (!isAsked) return
    input.current?.focus()
    askedReply.set(null)
  }, [isAsked])
  if (loadError) return <RoomLoadFailed title={t("thread_failed")} loadError={loadError} />
  if (!parent) return <ThreadSkeleton />
  const last = replies.findLast(({ delivery }) => delivery === "sent")
  const bot = [...replies, parent].find(
    ({ author }) => author.kind === "lead" || author.kind === "kivet"
  )
  return (
    <SivoHoverCardGroup>
      <div className="flex size-full flex-col bg-default">
        <div
          ref={viewport}
          role="region"
          aria-label={t("thread")}
          // Scrolls by the arrow keys.
          tabIndex={0}
          className="min-h-0 flex-1 overflow-y-auto -outline-offset-2"
        >
          <PostRow post={parent} isContinued={false} onWrite={write} />
          <p className="mx-auto w-[min(var(--measure),100%-2*(var(--hang)+16px))] border-b border-default py-2 text-ui-xs text-subtle">
            {t("replies", { count: replies.length })}
          </p>
          {replies.map((reply, place) => (
            <PostRow
              key={reply.id}
              post={reply}
              isContinued={joinsRun(replies[place - 1], reply)}
              onWrite={write}
            />
          ))}
          {last && isVisible && <ReadMark key={last.id} projectId={projectId} postId={last.id} />}
        </div>
        <div className="p-3">
          <ProjectComposer
            input={input}
            parentId={messageId}
            // Whoever answers a bot speaks to it.
            defaultTo={bot?.author ?? null}
            placeholder={t("composer.reply")}
            onPosted={() => {}}
          />
        </div>
        <SpokenArrivals posts={replies} />
      </div>
    </SivoHoverCardGroup>
  )
}
