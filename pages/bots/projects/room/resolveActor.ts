/*
 * Turns a reference to somebody in a room into what can be shown of them: always a name, and the
 * record of the lead, person or bot where there is one. resolveActor looks only into the project,
 * which may be undefined. resolveWithMine asks it first and searches the viewer's own bots only
 * for a bot that the project didn't yield.
 */
import type { MemberKivet, Project, ProjectLead } from "../client/Project.ts"
import type { ActorRef, Person } from "./actors.ts"

/** Somebody of a room, with what is known of them. */
export interface RoomActor {
  readonly ref: ActorRef
  readonly name: string
  readonly isLead: boolean
  readonly lead: ProjectLead | null
  readonly kivet: MemberKivet | null
  readonly person: Person | null
  /** Of a bot that belongs to somebody. */
  readonly ownerShortName: string | null
}

/** What stands for those whom nobody can name. */
export interface ActorNamesCopy {
  readonly leadName: string
  readonly someone: string
}

type People = Pick<Project, "members" | "lead">

export function resolveActor(
  ref: ActorRef,
  project: People | undefined,
  copy: ActorNamesCopy
): RoomActor {
  // Has no name on purpose of the type: each branch must add one, and overrides only what it
  // found.
  const nobody = {
    ref,
    isLead: false,
    lead: null,
    kivet: null,
    person: null,
    ownerShortName: null
  }
  switch (ref.kind) {
    case "lead": {
      const lead = project?.lead ?? null
      return { ...nobody, name: lead?.name ?? copy.leadName, isLead: true, lead }
    }
    case "external":
      return { ...nobody, name: ref.name }
    case "person": {
      const person = memberOf(project, ref.id)?.person ?? null
      // The member's name wins over the one in the reference, and the general word comes last.
      return { ...nobody, name: person?.name ?? ref.name ?? copy.someone, person }
    }
    default: {
      const owner = memberOf(project, ref.ownerId)
      const kivet = owner?.kivets.find(({ id }) => id === ref.id) ?? null
      // A bot without any name is shown by its id. The owner's short name is kept even if the
      // owner is a member but the bot isn't listed.
      return {
        ...nobody,
        name: kivet?.name ?? ref.name ?? ref.id,
        kivet,
        ownerShortName: owner?.person.shortName ?? null
      }
    }
  }
}

const memberOf = (project: People | undefined, id: string) =>
  project?.members.find(({ person }) => person.id === id)

type OwnKivet = MemberKivet & { readonly ownerId: string }

/** The viewer can also call bots of their own that the project doesn't know yet. */
export function resolveWithMine(
  ref: ActorRef,
  project: People | undefined,
  myKivets: readonly OwnKivet[],
  copy: ActorNamesCopy
): RoomActor {
  const actor = resolveActor(ref, project, copy)
  if (ref.kind !== "kivet" || actor.kivet) return actor
  const own = myKivets.find(({ ownerId, id }) => ownerId === ref.ownerId && id === ref.id)
  // ownerShortName stays as it was, so it is null when the owner is no member.
  return own ? { ...actor, name: own.name, kivet: own } : actor
}
