/*
 * Works out which skills a person may use, whether each is on, and where a change to one is
 * written. `all` gathers the lists of all colleagues, keeps what the person has a right to, and
 * adds the built-in skills. Lookups by id go through that gathered list, so `change` and `remove`
 * find the list of the owner, whoever calls them. Choices are kept for the person and policies for
 * the workspace; `describe` combines the two. The class holds nothing but the account, so each
 * call reads the present state.
 */
import { TRPCError } from "@trpc/server"
import {
  DREVO_SKILL_ENABLE_STATE,
  DREVO_SKILL_ENABLE_STATE_ATTRIBUTE,
  type SkillEnableState
} from "#shared/records/skills/enableState.ts"
import type { PrimitiveRelation } from "#shared/service/shares.ts"
import type { Skill, SkillText, SkillWithText } from "#shared/service/skills.ts"
import { findOne } from "../base/findOne.ts"
import type { Account } from "../people/Account.ts"
import { getGivenRelation, type Given } from "../people/getGivenRelation.ts"
import { builtInSkills, firstChoices, firstSkills } from "./firstSkills.ts"

export interface StoredSkill extends SkillText, Given {
  readonly skillId: string
  readonly version: number
}

/** One that the person may use. */
export interface KnownSkill extends StoredSkill {
  /** Null for those that come with the service. */
  readonly ownerId: string | null
  readonly right: "owner" | PrimitiveRelation
}

const { ForcedOn, DefaultOn } = DREVO_SKILL_ENABLE_STATE

/** What one person knows in the open workspace: each skill is kept with whoever has written it. */
export class SkillStore {
  readonly #account: Account

  constructor(account: Account) {
    this.#account = account
  }

  all(): readonly KnownSkill[] {
    const { colleagues, person } = this.#account
    const known: KnownSkill[] = []
    for (const { id: ownerId } of colleagues) {
      for (const skill of this.#readOf(ownerId)) {
        // Having written a skill is enough for its owner; anybody else needs a relation that was
        // given, and without one the skill stays out of the list.
        const right = ownerId === person.id ? "owner" : getGivenRelation(skill, person.id)
        if (right) known.push({ ...skill, ownerId, right })
      }
    }
    for (const skill of builtInSkills) known.push({ ...skill, ownerId: null, right: "viewer" })
    return known
  }

  find(id: string): KnownSkill {
    return findOne(this.all(), ({ skillId }) => skillId === id)
  }

  add(skill: StoredSkill): void {
    const { id } = this.#account.person
    this.#writeOf(id, [...this.#readOf(id), skill])
  }

  /**
   * Merges one level deep: a field in `change` replaces the old value whole, and the version moves
   * only if `change` brings one. The index is there because `#ownerOf` has just found the id in
   * this same list.
   */
  change(id: string, change: Partial<StoredSkill>): void {
    const ownerId = this.#ownerOf(id)
    const skills = this.#readOf(ownerId)
    const index = skills.findIndex(({ skillId }) => skillId === id)
    this.#writeOf(ownerId, skills.with(index, { ...skills[index]!, ...change }))
  }

  remove(id: string): void {
    const ownerId = this.#ownerOf(id)
    this.#writeOf(
      ownerId,
      this.#readOf(ownerId).filter(({ skillId }) => skillId !== id)
    )
  }

  /** Each person switches skills for themselves. */
  choose(id: string, isOn: boolean): void {
    this.#account.here.write("skill-choices", { ...this.#choices, [id]: isOn })
  }

  /** Holds for everybody in the workspace. */
  setPolicy(id: string, policy: SkillEnableState): void {
    this.#account.shared.write("skill-policies", { ...this.#policies, [id]: policy })
  }

  policyOf({ skillId, ownerId, workspaceRelation }: KnownSkill): SkillEnableState | undefined {
    // A policy counts only for built-in skills and those shared with the workspace. One that was
    // set earlier stays stored when the sharing ends, but has no effect.
    return ownerId === null || workspaceRelation ? this.#policies[skillId] : undefined
  }

  describe(skills: readonly KnownSkill[]): Skill[] {
    const { person, organization } = this.#account
    const choices = this.#choices
    const isAdmin = person.roles[organization.id] === "admin"
    return skills.map((skill) => {
      const { skillId, title, description, version, ownerId, right, workspaceRelation } = skill
      // A forced policy beats the person's choice, and the choice beats the default of a policy.
      // With neither choice nor policy, only one's own skills are on: "Find duplicates" starts
      // off, as everybody is a mere viewer of it.
      const policy = this.policyOf(skill)
      return {
        skillId,
        title,
        description,
        isEnabled:
          policy === ForcedOn ||
          (choices[skillId] ?? (policy ? policy === DefaultOn : right === "owner")),
        isOwner: right === "owner",
        canEdit: right !== "viewer",
        canSetEnablePolicy: isAdmin && (ownerId === null || workspaceRelation !== null),
        source: ownerId === null ? "builtin" : "user",
        version,
        metadata: {
          sharingScope: workspaceRelation ? "workspace" : "private",
          latestVersion: version
        },
        attributes: {
          extra: policy ? { [DREVO_SKILL_ENABLE_STATE_ATTRIBUTE]: { stringValue: policy } } : {}
        }
      }
    })
  }

  describeWithText(id: string): SkillWithText {
    const skill = this.find(id)
    const { otherFields, body, assets } = skill
    return { ...this.describe([skill])[0]!, otherFields, body, assets }
  }

  /**
   * Built-in skills lie in nobody's list, so there is nowhere to write a change to them.
   */
  #ownerOf(id: string): string {
    const { ownerId } = this.find(id)
    if (ownerId === null) throw new TRPCError({ code: "FORBIDDEN" })
    return ownerId
  }

  #readOf(ownerId: string): readonly StoredSkill[] {
    return this.#account.hereOf(ownerId).read("written-skills", firstSkills[ownerId] ?? [])
  }

  #writeOf(ownerId: string, skills: readonly StoredSkill[]): void {
    this.#account.hereOf(ownerId).write("written-skills", skills)
  }

  get #choices(): Readonly<Record<string, boolean>> {
    return this.#account.here.read("skill-choices", firstChoices)
  }

  get #policies(): Readonly<Record<string, SkillEnableState>> {
    return this.#account.shared.read("skill-policies", {})
  }
}
