/*
 * Holds the skills that are there before anybody writes one, and the choices that go with them.
 * `newSkill` supplies the common fields, and an entry overrides what differs, as the minutes do
 * with version 3 and a relation to the workspace. Built-in skills are one plain list, while
 * written ones are keyed by the id of their author, which is how `SkillStore` asks for them. An
 * entry in `firstChoices` outweighs the default by ownership: it turns two built-in skills on, and
 * the house style off even for its author.
 */
import { KNOWLEDGE_ONBOARDING_SKILL_ID } from "#shared/records/knowledge/onboardingSkill.ts"
import { firstPeople } from "../people/People.ts"
import type { StoredSkill } from "./SkillStore.ts"

/**
 * Takes a single digit only: eleven zeros and one digit make the twelve places of the last group,
 * so 10 would give an id that is too long.
 */
const idOf = (number: number) => `5c111000-0000-4000-8000-00000000000${number}`
/**
 * Goes by position: another order in `firstPeople` would give these skills to other authors. The
 * cast holds only while there are at least two people.
 */
const [nora, idris] = firstPeople.map(({ id }) => id) as [string, string]

/** Two of them wait until somebody switches them on. */
export const skillIds = {
  gettingStarted: idOf(4),
  houseStyle: idOf(2),
  findDuplicates: idOf(3),
  minutes: idOf(1),
  coldChain: idOf(5)
}

/** As a skill begins: its own author alone has it. */
export const newSkill = { assets: {}, version: 1, workspaceRelation: null, shares: [] }

/** They come with the service. */
export const builtInSkills: readonly StoredSkill[] = [
  {
    ...newSkill,
    skillId: KNOWLEDGE_ONBOARDING_SKILL_ID,
    title: "Write down knowledge",
    description: "Keeps what is worth knowing about your work in documents",
    body: "Ask what is missing, and write it where somebody would look for it.\n"
  },
  {
    ...newSkill,
    skillId: skillIds.gettingStarted,
    title: "Getting started",
    description: "Shows what can be handed over",
    body: "Name three tasks that fit the work of whoever asks.\n"
  },
  {
    ...newSkill,
    skillId: skillIds.findDuplicates,
    title: "Find duplicates",
    description: "Compares instructions and says which of them do the same",
    body: "Compare what each text asks for, not its words.\n"
  }
]

/** By person, what the first people have written. */
export const firstSkills: Readonly<Record<string, readonly StoredSkill[]>> = {
  [nora]: [
    {
      ...newSkill,
      skillId: skillIds.minutes,
      title: "Minutes",
      description: "Writes what was decided, and who does it",
      body: "Write decisions first, then who does what by when.\n",
      version: 3,
      workspaceRelation: "viewer"
    },
    {
      ...newSkill,
      skillId: skillIds.houseStyle,
      title: "House style",
      description: "Writes as the dairy does: short, warm, and with temperatures in °C",
      body: "Short sentences. Say “we”. Temperatures in °C, times in 24 hours.\n"
    }
  ],
  [idris]: [
    {
      ...newSkill,
      skillId: skillIds.coldChain,
      title: "Cold chain",
      description: "Checks that nothing has stood warm for too long",
      body: "Add up the minutes above 7 °C. More than 60 in all: say which boxes have to go.\n",
      assets: {
        "limits.md": "| Cheese | Minutes |\n| --- | --- |\n| Soft | 60 |\n| Hard | 240 |\n"
      },
      shares: [{ subject: { userId: nora }, relation: "viewer" }]
    }
  ]
}

/** What is on, or off, before somebody has chosen. */
export const firstChoices: Readonly<Record<string, boolean>> = {
  [skillIds.gettingStarted]: true,
  [KNOWLEDGE_ONBOARDING_SKILL_ID]: true,
  [skillIds.houseStyle]: false
}
