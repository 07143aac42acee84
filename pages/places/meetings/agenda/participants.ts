import type { CalendarEvent } from "#shared/records/meetings/calendarEvent.ts"

const MAX_VISIBLE_PARTICIPANTS = 3
/** Between the names of an address, such as "nora.lindqvist+work". */
const PERMISSIVE_SEPARATOR_PATTERN = /[._+\-\s]+/

type Participant = CalendarEvent["participants"][number]

/** By which people know somebody. Null where there is neither a name nor an address. */
export function participantFirstName({
  firstName,
  email
}: Pick<Participant, "firstName" | "email">): string | null {
  const name = firstName?.trim()
  if (name) return capitalize(name)
  const [local = ""] = (email?.trim() ?? "").split("@")
  const [first = ""] = local.split(PERMISSIVE_SEPARATOR_PATTERN)
  return first ? capitalize(first) : null
}

/** Such as "Nora, Idris, Ada and 2 more". Null without anybody. */
export function formatParticipants({
  participants,
  moreLabel,
  maxVisible = MAX_VISIBLE_PARTICIPANTS
}: {
  readonly participants: readonly Pick<Participant, "firstName" | "email">[]
  readonly moreLabel: (count: number) => string
  readonly maxVisible?: number
}): string | null {
  const names = participants.map(participantFirstName).filter((name) => name !== null)
  if (names.length === 0) return null
  const shown = names.slice(0, maxVisible).join(", ")
  const left = names.length - maxVisible
  return left > 0 ? `${shown} ${moreLabel(left)}` : shown
}

/** Somebody who was invited, as people see them. */
export interface DisplayedParticipant {
  readonly key: string
  readonly name: string | null
  readonly email: string | null
  readonly profilePicUrl: string | null
}

/** Without those of whom nothing is known. */
export const toParticipantDisplayList = (
  participants: readonly Participant[]
): readonly DisplayedParticipant[] =>
  participants
    .map((participant, index) => ({
      key: String(index),
      name: participantDisplayName(participant),
      email: participant.email?.trim() || null,
      profilePicUrl: participant.profilePicUrl?.trim() || null
    }))
    .filter(({ name, email }) => name !== null || email !== null)

function participantDisplayName({ firstName, lastName }: Participant): string | null {
  const names = [firstName, lastName].map((name) => name?.trim()).filter(Boolean)
  return names.join(" ") || null
}

function capitalize(name: string): string {
  const [first = "", ...rest] = name
  return first.toLocaleUpperCase() + rest.join("")
}
