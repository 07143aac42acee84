/*
 * Draws the face of whoever acts in a room. faceAgentOf decides whether it is a bot: if so
 * KivetAvatar draws it, and if not PersonDisc does.
 */
import { KivetAvatar, type KivetLook } from "../../../bots/faces/index.ts"
import type { RoomActor } from "../../../bots/projects/index.ts"
import { PersonDisc } from "./PersonDisc.tsx"

type ShownState = "working" | "needs" | "asleep" | "idle"

interface FaceAgent {
  readonly id: string
  readonly seed: number
  readonly look: KivetLook | null
  readonly state: ShownState
}

/** The bot behind somebody, if it is one. */
function faceAgentOf({ ref, lead, kivet }: RoomActor): FaceAgent | null {
  // The lead's own record comes first, as only it brings a real id, seed and state. A lead without
  // one falls to the next line and gets fixed values.
  if (lead) return { id: lead.id, seed: lead.avatarSeed, look: null, state: lead.state }
  if (ref.kind === "lead") return { id: "lead", seed: 0, look: null, state: "idle" }
  if (ref.kind !== "kivet") return null
  return {
    id: ref.id,
    seed: kivet?.avatarSeed ?? 0,
    look: kivet?.avatarLook ?? null,
    state: "idle"
  }
}

interface ActorFaceProps {
  readonly actor: RoomActor
  /** In pixels, of a person. Bots are sharp at 16 only. */
  readonly size?: 16 | 20
}

/** Who somebody is, at a glance. */
export function ActorFace({ actor, size = 16 }: ActorFaceProps) {
  const agent = faceAgentOf(actor)
  if (agent) {
    const { id, seed, look, state } = agent
    return (
      <KivetAvatar botId={id} name="" size="tab" seed={seed} look={look} state={state} isStill />
    )
  }
  const { ref, name, person } = actor
  // A person's picture goes before the one an external reference carries. The chain ends in null
  // because PersonDisc tests for null alone, and undefined would count as a picture.
  const avatarUrl = person?.avatarUrl ?? (ref.kind === "external" ? ref.avatarUrl : null) ?? null
  return <PersonDisc person={{ name, avatarUrl }} size={size} />
}
