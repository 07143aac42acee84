import type { SkillsHandlers, SkillWithText } from "#shared/service/skills.ts"
import type { Chats } from "../chat/Chats.ts"
import { findProposal } from "../chat/findProposal.ts"
import type { Account } from "../people/Account.ts"
import { findOne } from "./findOne.ts"
import { aSkill, firstSkills } from "./firstSkills.ts"

export const skills = (account: Account, chats: Chats): SkillsHandlers => {
  const read = () => account.here.read<readonly SkillWithText[]>("skills", firstSkills)
  const get = (id: string) => findOne(read(), ({ skillId }) => skillId === id)
  const change = (id: string, change: Partial<SkillWithText>): void => {
    const changed = { ...get(id), ...change }
    account.here.write(
      "skills",
      read().map((skill) => (skill.skillId === id ? changed : skill))
    )
  }
  return {
    list: () => [...read()],
    get,
    setEnabled: ({ skillId, isEnabled }) => change(skillId, { isEnabled }),
    saveProposal: (request) =>
      account.own.atOnce(() => {
        const { proposal, markSaved } = findProposal(chats, request, "skill_change_proposal")
        const { title = "", description = "", markdown = "" } = proposal
        const text = { title, description, markdown, isEnabled: true }
        const { messageId, proposalId } = request
        const skillId = proposal.skillId ?? `${messageId}-${proposalId}`
        if (proposal.state === "validated") return get(skillId)
        if (proposal.skillId) {
          const version = get(skillId).version + 1
          const metadata = { ...get(skillId).metadata, latestVersion: version }
          change(skillId, { ...text, version, metadata })
        } else {
          const skill = { ...aSkill, ...text, skillId, isOwner: true, source: "user" as const }
          account.here.write("skills", [...read(), skill])
        }
        markSaved()
        return get(skillId)
      })
  }
}
