/*
 * Takes the moment of the newest post at mount as a mark, then renders later posts by others into
 * a visually hidden live log, which screen readers announce as entries are added.
 */
import { useState } from "react"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { RoomPost } from "../../../bots/projects/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"
import { postTitle } from "./postTitle.ts"

const KEPT = 5

/** Reads out what others write while the room is open. */
export function SpokenArrivals({ posts }: { readonly posts: readonly RoomPost[] }) {
  const t = useTranslations("Bots.room")
  const { resolve, viewerId } = useRoomHost()
  // Only the first render sets this, so later posts can't move the mark. An empty room gives
  // 1970-01-01T00:00:00.000Z, and its first post counts as an arrival.
  const [since] = useState(() => posts.at(-1)?.createdAt ?? new Date(0).toISOString())
  const arrivals = posts
    .filter(
      ({ createdAt, author }) =>
        Date.parse(createdAt) > Date.parse(since) &&
        !(author.kind === "person" && author.id === viewerId)
    )
    .slice(-KEPT)
  return (
    <div role="log" aria-live="polite" aria-relevant="additions" className="sr-only">
      {arrivals.map((post) => (
        <p key={post.id}>
          {t("arrival", {
            name: resolve(post.author).name,
            words: postTitle(post, (ref) => resolve(ref).name)
          })}
        </p>
      ))}
    </div>
  )
}
