/*
 * Answers calls about skills for one account, over a SkillStore made from that account. Calls that
 * change text or sharing first look the skill up through findOwn or findToEdit, which refuse with
 * FORBIDDEN when the person's right falls short. Text changes raise the version and then answer
 * with what the store describes, not with the input. saveProposal joins chats to skills: it finds
 * a proposal in a chat, writes it as a skill and marks it saved in one atOnce.
 */
import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import { DREVO_SKILL_ENABLE_STATE } from "#shared/records/skills/enableState.ts"
import type { SkillsHandlers } from "#shared/service/skills.ts"
import type { Chats } from "../chats/Chats.ts"
import { findProposal } from "../chats/findProposal.ts"
import type { Account } from "../people/Account.ts"
import { changeShares } from "../people/changeShares.ts"
import { newSkill } from "../skills/firstSkills.ts"
import { SkillStore, type KnownSkill } from "../skills/SkillStore.ts"

export const skills = (account: Account, chats: Chats): SkillsHandlers => {
  const store = new SkillStore(account)
  const findOwn = (id: string): KnownSkill =>
    allow(store.find(id), ({ right }) => right === "owner")
  // Lets through whatever right is not "viewer", so a new kind of right could edit unless it is
  // excluded here.
  const findToEdit = (id: string): KnownSkill =>
    allow(store.find(id), ({ right }) => right !== "viewer")

  return {
    list: () => store.describe(store.all()),
    get: (id) => store.describeWithText(id),
    create(text) {
      const skillId = randomUUID()
      // The new id comes last, so neither the defaults nor the given text can replace it.
      store.add({ ...newSkill, ...text, skillId })
      return store.describeWithText(skillId)
    },
    update: ({ skillId, expectedVersion, ...text }) => {
      const { version } = findToEdit(skillId)
      // The caller must have seen the stored version: expecting 3 when 4 is stored ends in
      // CONFLICT, while expecting 4 stores 5.
      if (version !== expectedVersion) throw new TRPCError({ code: "CONFLICT" })
      store.change(skillId, { ...text, version: version + 1 })
      return store.describeWithText(skillId)
    },
    setEnabled({ skillId, isEnabled }) {
      const policy = store.policyOf(store.find(skillId))
      // Only switching off is refused under a forced policy; switching on passes here.
      if (!isEnabled && policy === DREVO_SKILL_ENABLE_STATE.ForcedOn) throw forbidden()
      store.choose(skillId, isEnabled)
    },
    setEnablePolicy({ skillId, enableState }) {
      const [skill] = store.describe([store.find(skillId)])
      if (!skill!.canSetEnablePolicy) throw forbidden()
      store.setPolicy(skillId, enableState)
    },
    delete: (id) => store.remove(findOwn(id).skillId),
    shares(id) {
      const { workspaceRelation, shares } = findOwn(id)
      const workspace = account.workspace.id
      // The workspace's relation is kept apart from the shares, so it is put in front as a share
      // of its own, if there is one.
      return workspaceRelation
        ? [{ subject: { workspace }, relation: workspaceRelation }, ...shares]
        : [...shares]
    },
    setSharingScope({ skillId, sharingScope, workspaceRelation }) {
      findOwn(skillId)
      const isShared = sharingScope === "workspace"
      // Leaving the workspace scope clears the relation to null, even if the request names one;
      // entering it without one gives "viewer".
      store.change(skillId, {
        workspaceRelation: isShared ? (workspaceRelation ?? "viewer") : null
      })
    },
    changeShares({ skillId, ...change }) {
      store.change(skillId, { shares: changeShares(findOwn(skillId).shares, change) })
    },
    saveProposal: (request) =>
      account.own.atOnce(() => {
        const { proposal, markSaved } = findProposal(chats, request, "skill_change_proposal")
        const { title = "", description = "", markdown: body = "" } = proposal
        const text = { title, description, body }
        const { messageId, proposalId } = request
        // A proposal for a new skill gets an id that follows from the request: message "m1" and
        // proposal "p2" give "m1-p2". Asking again therefore finds the same skill.
        const skillId = proposal.skillId ?? `${messageId}-${proposalId}`
        if (proposal.state !== "validated") {
          if (proposal.skillId) {
            // Raising the version makes an update that still expects the old one end in CONFLICT.
            store.change(skillId, { ...text, version: findToEdit(skillId).version + 1 })
          } else {
            store.add({ ...newSkill, ...text, skillId })
          }
          store.choose(skillId, true)
          markSaved()
        }
        // A proposal that is already validated skips the writing and is only described.
        return store.describe([store.find(skillId)])[0]!
      })
  }
}

const forbidden = (): TRPCError => new TRPCError({ code: "FORBIDDEN" })

function allow(skill: KnownSkill, isAllowed: (skill: KnownSkill) => boolean): KnownSkill {
  if (!isAllowed(skill)) throw forbidden()
  return skill
}
