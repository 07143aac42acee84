/*
 * Tells who is signed in and keeps that person's preferences. The session is put together from the
 * account at each call, while preferences are read from the account's own data, with a default
 * until something is written. Deleting is left to the function that the caller hands in.
 */
import type { UserHandlers } from "#shared/service/user.ts"
import { readWishes } from "../chats/wishes.ts"
import type { Account } from "../people/Account.ts"

/**
 * Shared by reading and writing; under another name, words already stored would no longer be
 * found.
 */
const vocabulary = "user.dictationVocabulary"

export const user = (account: Account, remove: () => void): UserHandlers => ({
  session() {
    const { person, organization, workspace } = account
    return {
      user: {
        id: person.id,
        name: person.name,
        email: person.email,
        isQuorvelTeam: person.isMaker === true,
        country: "NO"
      },
      organization: {
        id: organization.id,
        name: organization.name,
        featureFlags: organization.featureFlags
      },
      workspace: { id: workspace.id, name: workspace.name, icon: workspace.icon }
    }
  },
  getDictationVocabulary: () => account.own.read(vocabulary, []),
  setDictationVocabulary: (words) => account.own.write(vocabulary, words),
  trainingUse: () => account.own.read("user.trainingUse", { isAllowed: true }),
  setTrainingUse: (use) => account.own.write("user.trainingUse", use),
  getKnowledgeToggleState: () => ({ enabled: readWishes(account.own).chatSettings.knowledge }),
  delete: remove
})
