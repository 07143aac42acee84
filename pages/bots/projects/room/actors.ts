/** Who writes, reacts or is mentioned. Authors bring their name: by now they may have left. */
export type ActorRef =
  | { readonly kind: "lead" }
  | { readonly kind: "person"; readonly id: string; readonly name?: string }
  | {
      readonly kind: "kivet"
      readonly ownerId: string
      readonly id: string
      readonly name?: string
    }
  | {
      readonly kind: "external"
      readonly id: string
      readonly name: string
      readonly source?: string
      readonly avatarUrl?: string | null
    }

/** Whom a text can call. */
export type MentionTarget = Exclude<ActorRef, { readonly kind: "external" }>

export function sameActor(one: ActorRef, other: ActorRef): boolean {
  if (one.kind !== other.kind) return false
  if (one.kind === "lead" || other.kind === "lead") return true
  if (one.id !== other.id) return false
  return one.kind !== "kivet" || other.kind !== "kivet" || one.ownerId === other.ownerId
}

/** Somebody of the organization. */
export interface Person {
  readonly id: string
  readonly name: string
  readonly shortName: string
  readonly avatarUrl: string | null
}

export function personOf(id: string, name: string, avatarUrl: string | null = null): Person {
  const fullName = name.trim() || id
  return { id, name: fullName, shortName: fullName.split(/\s+/)[0]!, avatarUrl }
}
