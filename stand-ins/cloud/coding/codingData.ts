import type { CloudData } from "../base/CloudData.ts"
import type { Account } from "../people/Account.ts"

/** The first things of coding are there, and nowhere else. */
export const isFirstOrganization = ({ organization, organizations }: Account): boolean =>
  organization.id === organizations[0]?.id

/** What somebody codes belongs to the open organization. */
export function codingData(account: Account, personId = account.person.id): CloudData {
  const data = account.ownOf(personId).within("code")
  return isFirstOrganization(account) ? data : data.within(account.organization.id)
}
