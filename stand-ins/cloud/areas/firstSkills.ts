/*
 * Holds the skills that an account begins with, and their fixed ids. Each skill starts from a
 * shared set of defaults and overrides what differs. The ids are exported by name, so other code
 * can refer to a skill without copying its id.
 */
import type { SkillWithText } from "#shared/service/skills.ts"

/**
 * Fits a single digit: 12 would make the last group one character too long for a UUID.
 */
const idOf = (number: number) => `5c111000-0000-4000-8000-00000000000${number}`

/** Two of them wait until somebody switches them on. */
export const skillIds = {
  gettingStarted: idOf(4),
  houseStyle: idOf(2),
  findDuplicates: idOf(3),
  minutes: idOf(1)
}

/**
 * Its type leaves out id, title, description and text, so the compiler demands these four of each
 * skill. Spread it first, or it would undo the skill's own values.
 */
export const aSkill: Omit<SkillWithText, "skillId" | "title" | "description" | "markdown"> = {
  isEnabled: false,
  isOwner: false,
  source: "builtin",
  version: 1,
  metadata: { sharingScope: "private", latestVersion: 1 },
  attributes: { extra: {} }
}

/**
 * The order is that of the list, not of the numbers in the ids. Where a version differs from the
 * default, latestVersion in the metadata is set with it, as the 3 in Minutes shows. The metadata
 * object is replaced whole by the spread, so both of its fields must be given.
 */
export const firstSkills: readonly SkillWithText[] = [
  {
    ...aSkill,
    skillId: skillIds.gettingStarted,
    title: "Getting started",
    description: "Shows what can be handed over",
    markdown: "Name three tasks that fit the work of whoever asks.\n",
    isEnabled: true
  },
  {
    ...aSkill,
    skillId: skillIds.minutes,
    title: "Minutes",
    description: "Writes what was decided, and who does it",
    markdown: "Write decisions first, then who does what by when.\n",
    isEnabled: true,
    version: 3,
    metadata: { sharingScope: "workspace", latestVersion: 3 }
  },
  {
    ...aSkill,
    skillId: skillIds.houseStyle,
    title: "House style",
    description: "Writes as the dairy does: short, warm, and with temperatures in °C",
    markdown: "Short sentences. Say “we”. Temperatures in °C, times in 24 hours.\n",
    isOwner: true,
    source: "user"
  },
  {
    ...aSkill,
    skillId: skillIds.findDuplicates,
    title: "Find duplicates",
    description: "Compares instructions and says which of them do the same",
    markdown: "Compare what each text asks for, not its words.\n"
  }
]
