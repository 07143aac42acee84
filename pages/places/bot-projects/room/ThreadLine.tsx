/*
 * Renders a thread's summary as one button: the faces of those who replied, the number of replies,
 * the age of the last one, and a dot when that reply is newer than the viewer's last reading of
 * the project.
 */
import { SivoButton } from "../../../base/design-system/index.ts"
import { useNow, useTranslations } from "../../../base/i18n/index.ts"
import type { RoomPost } from "../../../bots/projects/index.ts"
import { formatAgePhrase, useDatesCopy } from "../../../parts/schedules/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"
import { ActorFace } from "../people/ActorFace.tsx"

interface ThreadLineProps {
  readonly thread: NonNullable<RoomPost["thread"]>
  readonly onOpen: () => void
}

/** What was answered, and by whom. It leads there. */
export function ThreadLine({ thread, onOpen }: ThreadLineProps) {
  const t = useTranslations("Bots.room")
  const dates = useDatesCopy()
  // Renders anew each minute, so the age keeps up without new data.
  const now = useNow({ updateInterval: 60_000 }).getTime()
  const { resolve, project } = useRoomHost()
  const repliedAt = Date.parse(thread.lastReplyAt)
  // Zero when nothing was read, so a reply of any later date counts as newer. The dot still needs
  // a project with unread posts.
  const readUntil = project?.lastReadAt == null ? 0 : Date.parse(project.lastReadAt)
  // Refs that serialise alike share a key, so somebody listed twice gets one face.
  const faces = new Map(thread.by.map((ref) => [JSON.stringify(ref), resolve(ref)]))
  return (
    <SivoButton variant="ghost" size="sm" onClick={onOpen} className="mt-1 -ms-2.75 max-w-full">
      <span aria-hidden className="flex gap-0.5">
        {Array.from(faces, ([key, actor]) => (
          <ActorFace key={key} actor={actor} />
        ))}
      </span>
      {t("replies", { count: thread.replyCount })}
      <span className="font-normal text-subtle">{formatAgePhrase(repliedAt, now, dates)}</span>
      {repliedAt > readUntil && project !== undefined && project.unreadCount > 0 && (
        <span className="size-1.75 shrink-0 rounded-full bg-ribbon">
          <span className="sr-only">{t("new")}</span>
        </span>
      )}
    </SivoButton>
  )
}
