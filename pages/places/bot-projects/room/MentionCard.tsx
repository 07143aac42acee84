/*
 * Draws a small card for a mentioned actor and finds the words for what they are in the project.
 * Both parts ask the room host, which turns a reference into an actor with a name and holds the
 * project with its members. The role comes from a hook of its own, so it can be had without the
 * card.
 */
import { useTranslations } from "../../../base/i18n/index.ts"
import type { ActorRef } from "../../../bots/projects/index.ts"
import { useRoomHost } from "../page/RoomHost.tsx"
import { ActorFace } from "../people/ActorFace.tsx"

/** Introduces whom a text calls. */
export function MentionCard({ target }: { readonly target: ActorRef }) {
  const { resolve } = useRoomHost()
  const actor = resolve(target)
  // The hook gives back a function, so one call of it can serve many references; here it is used
  // at once for one.
  const role = useRoleOf()(target)
  return (
    <div className="flex w-56 max-w-full items-center gap-2.5">
      <ActorFace actor={actor} size={20} />
      <div className="min-w-0">
        <p className="text-ui-sm font-semibold wrap-anywhere">
          <bdi>{actor.name}</bdi>
        </p>
        {role !== null && <p className="text-ui-xs text-muted">{role}</p>}
        {actor.lead?.status && <p className="text-ui-xs text-subtle">{actor.lead.status}</p>}
      </div>
    </div>
  )
}

/** What somebody is in the project. Null while nobody knows. */
export function useRoleOf(): (ref: ActorRef) => string | null {
  const t = useTranslations("Bots.room.role")
  const { project, resolve } = useRoomHost()
  return (ref) => {
    switch (ref.kind) {
      case "lead":
        return t("lead")
      case "external":
        return null
      case "person": {
        // Without the project there are no members to look through, and calling somebody a former
        // member would be a guess.
        if (!project) return null
        const member = project.members.find(({ person }) => person.id === ref.id)
        // The project is known here, so a person missing from its members is named as a former
        // one.
        if (!member) return t("former")
        return t(member.role === "owner" ? "creator" : "member")
      }
      // The remaining kinds are named as bots, with their owner if resolve knows one.
      default: {
        const owner = resolve(ref).ownerShortName
        return owner === null ? t("bot") : t("bot_of", { owner })
      }
    }
  }
}
