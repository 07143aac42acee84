/*
 * Draws a pill for each emoji on a post, with the number of those who chose it and their names in
 * a tooltip. A press calls the same react function as the emoji picker in the post's toolbar.
 * Count, names and pressed look are all derived from the post, with no state of their own, so they
 * can't drift apart.
 */
import {
  cn,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "../../../base/design-system/index.ts"
import { listSomeNames, useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { useReact, type RoomPost } from "../../../bots/projects/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"

/** Who thinks what of a post. A press joins them, or leaves them. */
export function Reactions({ post }: { readonly post: RoomPost }) {
  const t = useTranslations("Bots.room")
  const locale = useLocale()
  const { resolve, viewerId } = useRoomHost()
  const react = useReact()
  // Leaving early also spares the post an empty box with a margin.
  if (post.reactions.length === 0) return null
  return (
    <div className="mt-1.5 flex flex-wrap gap-1">
      {post.reactions.map(({ emoji, by }) => {
        // The kind is checked along with the id, because an id alone doesn't say that it belongs
        // to a person.
        const isOwn = by.some((actor) => actor.kind === "person" && actor.id === viewerId)
        // Long lists are shortened, with the rest given as a count. The same string goes into the
        // button's label and the tooltip, so both tell the same.
        const names = listSomeNames(
          by.map((actor) => resolve(actor).name),
          locale,
          (count) => t("more_people", { count })
        )
        return (
          <SivoTooltip key={emoji}>
            <SivoTooltipTrigger asChild>
              <button
                type="button"
                aria-pressed={isOwn}
                aria-label={t("reaction", { emoji, names })}
                onClick={() => void react(post, emoji)}
                className={cn(
                  "flex h-6 items-center gap-1 rounded-full px-2 text-ui-xs tabular-nums ring-1 hover:bg-state-hover",
                  isOwn ? "bg-state-brand text-brand ring-focus" : "ring-darker"
                )}
              >
                <span className="text-ui-sm">{emoji}</span>
                {by.length}
              </button>
            </SivoTooltipTrigger>
            <SivoTooltipContent>
              <bdi>{names}</bdi>
            </SivoTooltipContent>
          </SivoTooltip>
        )
      })}
    </div>
  )
}
