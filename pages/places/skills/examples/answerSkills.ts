/*
 * Example skills, and a service in memory that answers the skill procedures with them. Each call
 * of `answerSkills` keeps its own skills and shares, which the handlers for changes replace, so
 * that later reads show what was changed. Reading one skill and making a change first wait for
 * functions that the caller may give, with which an example can be slow or fail.
 */
import type { Share } from "#shared/service/shares.ts"
import type { Skill, SkillsHandlers } from "#shared/service/skills.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { updateSkillEnablePolicy } from "../overview/enablePolicy.ts"

/**
 * The given fields replace the defaults whole and are not merged into them, so whoever gives
 * `metadata` must give all of it.
 */
export const aSkill = (fields: Partial<Skill> = {}): Skill => ({
  skillId: "minutes",
  title: "Minutes",
  description: "Writes what was decided, and who does it",
  isEnabled: false,
  isOwner: true,
  canEdit: true,
  canSetEnablePolicy: false,
  source: "user",
  version: 1,
  metadata: { sharingScope: "private", latestVersion: 1 },
  attributes: { extra: {} },
  ...fields
})

/**
 * Repeats `latestVersion` because `aSkill` would otherwise lose it along with the default
 * metadata.
 */
export const inWorkspace = { metadata: { sharingScope: "workspace", latestVersion: 1 } } as const

interface SkillsService {
  readonly skills: readonly Skill[]
  readonly shares?: readonly Share[]
  /** Is asked before a skill is read, which waits for it and fails with it. */
  readonly beforeRead?: (() => Promise<void>) | undefined
  /** The same for each change. */
  readonly beforeChange?: (() => Promise<void>) | undefined
}

/** A service with skills. Gives the calls, in their order. */
export function answerSkills({
  skills: first,
  shares: firstShares = [],
  beforeRead = async () => {},
  beforeChange = async () => {}
}: SkillsService): readonly string[] {
  // Changes put new arrays into these variables, so the arrays that the caller gave keep their
  // entries.
  let skills = first
  let shares = firstShares
  const changing =
    <Input>(change: (input: Input) => void) =>
    async (input: Input) => {
      // When this throws, the change is not made and the call fails, as with a service that
      // refuses.
      await beforeChange()
      change(input)
    }
  type Input<Name extends keyof SkillsHandlers> = Parameters<SkillsHandlers[Name]>[0]
  // Replaces the one skill with this id and keeps the order of the list. An id that is not there
  // changes nothing.
  const changeSkill = (id: string, change: (skill: Skill) => Skill) => {
    skills = skills.map((skill) => (skill.skillId === id ? change(skill) : skill))
  }
  return answerService({
    "user.session": () => aSession(),
    "skills.list": () => ({ data: skills }),
    "skills.get": async ({ skillId }: { skillId: string }) => {
      await beforeRead()
      // Looked up after the wait, so the answer has changes that were made during it.
      const skill = skills.find((skill) => skill.skillId === skillId)
      return { ...skill, body: "Decisions first.", assets: {} }
    },
    "skills.setEnabled": changing(({ skillId, isEnabled }: Input<"setEnabled">) =>
      changeSkill(skillId, (skill) => ({ ...skill, isEnabled }))
    ),
    "skills.setEnablePolicy": changing(({ skillId, enableState }: Input<"setEnablePolicy">) =>
      changeSkill(skillId, (skill) =>
        updateSkillEnablePolicy({ enablePolicy: enableState, skill, skillId })
      )
    ),
    "skills.delete": changing(({ skillId }: { skillId: string }) => {
      skills = skills.filter((skill) => skill.skillId !== skillId)
    }),
    "skills.shares": () => shares,
    "skills.changeShares": changing(({ add, remove }: Input<"changeShares">) => {
      // Subjects are objects, which a set would tell apart even with the same content, so their
      // JSON stands for them. Two count as the same only if their fields come in the same order.
      const changed = new Set([...remove, ...add].map(({ subject }) => JSON.stringify(subject)))
      // The earlier share of a subject goes before the new one is appended, so adding somebody who
      // has a share already replaces it. A subject in both lists ends up with the added share.
      shares = [...shares.filter(({ subject }) => !changed.has(JSON.stringify(subject))), ...add]
    }),
    "skills.setSharingScope": changing(({ skillId, sharingScope }: Input<"setSharingScope">) =>
      changeSkill(skillId, (skill) => ({
        ...skill,
        metadata: { ...skill.metadata, sharingScope }
      }))
    ),
    "principals.get": ({ id, kind }: { id: string; kind: string }) => ({
      id,
      kind,
      name: id === "nora" ? "Nora Lindqvist" : "Idris Okafor"
    })
  })
}
