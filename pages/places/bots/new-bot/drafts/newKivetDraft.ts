import { hashText } from "#shared/helpers/values/hashText.ts"
import type { ListedKivet } from "#shared/records/bots/BotState.ts"
import { characterLength, HEADER_MARK, REFUSED_IN_NAMES } from "#shared/records/bots/texts.ts"
import { NEW_KIVET_LIMITS } from "#shared/service/bots/kivets.ts"

/** A bot that somebody is describing in their own words. */
export interface NewKivetDraft {
  /** Gives it its face and its first name, and tells this draft from the next one. */
  readonly faceKey: string
  readonly name: string
  readonly role: string
  /** The job. */
  readonly assignment: string
  /** How often it reports. */
  readonly updateCadence: string
}

export const newKivetDraft = (faceKey: string): NewKivetDraft => ({
  faceKey,
  name: "",
  role: "",
  assignment: "",
  updateCadence: ""
})

/** Names are the same in all languages. */
export const KIVET_BUILD_NAMES = [
  "Pip",
  "Juno",
  "Remy",
  "Tove",
  "Otto",
  "Nia",
  "Bea",
  "Milo",
  "Suki",
  "Fen",
  "Wren",
  "Moss",
  "Olli",
  "Rumi",
  "Tilda",
  "Basil",
  "Hazel",
  "Nils",
  "Enzo",
  "Yuki",
  "Lark",
  "Ravi",
  "Ines",
  "Kofi"
] as const

/** With a name that no other bot has, as long as there is one. */
export function newKivetPageDraft(
  faceKey: string,
  listed: readonly Pick<ListedKivet, "name">[]
): NewKivetDraft {
  const used = new Set(listed.map(({ name }) => name.trim().toLowerCase()))
  const free = KIVET_BUILD_NAMES.filter((name) => !used.has(name.toLowerCase()))
  const candidates = free.length > 0 ? free : KIVET_BUILD_NAMES
  const name = candidates[hashText(faceKey) % candidates.length] ?? KIVET_BUILD_NAMES[0]
  return { ...newKivetDraft(faceKey), name }
}

export type NameProblem = "too_long" | "refused"

/** What the service would refuse, said before anything is sent. */
export function nameProblemOf(name: string): NameProblem | null {
  const trimmed = name.trim()
  if (characterLength(trimmed) > NEW_KIVET_LIMITS.name) return "too_long"
  return trimmed.startsWith(HEADER_MARK) || REFUSED_IN_NAMES.test(trimmed) ? "refused" : null
}

export const isGoodName = (name: string): boolean =>
  name.trim() !== "" && nameProblemOf(name) === null

/** It needs a name and a job; the rest may be left out. */
export const canCreateKivet = ({ name, role, assignment, updateCadence }: NewKivetDraft): boolean =>
  isGoodName(name) &&
  assignment.trim() !== "" &&
  fits("assignment", assignment) &&
  fits("role", role) &&
  fits("updateCadence", updateCadence)

export const fits = (field: keyof typeof NEW_KIVET_LIMITS, value: string): boolean =>
  characterLength(value.trim()) <= NEW_KIVET_LIMITS[field]
