/*
 * Translates the service's records into the field names the account menu works with, such as uuid
 * for id and custom_domain for customDomain. The converters copy field by field, so a new service
 * field stays out of the menu until it is added here. The list types describe the paging contract
 * between the fetch functions and whoever reads the pages.
 */
import type { Organization } from "#shared/service/organization.ts"
import type { UserSession } from "#shared/service/session.ts"

/** The signed-in person, in the form of the service's console. */
export interface AccountMenuUser {
  readonly uuid: string
  readonly name: string
  readonly email: string
  readonly organization: { readonly uuid: string; readonly name: string }
  readonly workspace: {
    readonly uuid: string
    readonly name: string
    readonly icon: UserSession["workspace"]["icon"]
  }
}

export const sessionToAccountMenuUser = ({
  user,
  organization,
  workspace
}: UserSession): AccountMenuUser => ({
  uuid: user.id,
  name: user.name,
  email: user.email,
  organization: { uuid: organization.id, name: organization.name },
  workspace: { uuid: workspace.id, name: workspace.name, icon: workspace.icon }
})

export interface AccountMenuOrganization {
  readonly uuid: string
  readonly name: string
  readonly customer_id: string | null
  readonly role: Organization["role"]
  readonly custom_domain: string | null
}

export const toAccountMenuOrganizationFull = ({
  id,
  name,
  customerId,
  role,
  customDomain
}: Organization): AccountMenuOrganization => ({
  uuid: id,
  name,
  customer_id: customerId,
  role,
  custom_domain: customDomain
})

export interface AccountMenuWorkspace {
  readonly uuid: string
  readonly name: string
  readonly icon: string | null
  readonly is_default: boolean
  /** The service's search tells neither this nor the counts. */
  readonly description: null
  readonly members_count: null
  readonly groups_count: null
}

/** One page of a list, as the menu reads all of them. */
export interface ListPage<Item> {
  readonly items: readonly Item[]
  /** From 1. */
  readonly page: number
  /**
   * Readers go on to the next page while page * page_size < total, so these three numbers must fit
   * together: page 2 of 20 with a total of 41 has a successor, with 40 it has none.
   */
  readonly page_size: number
  /** Over all pages. */
  readonly total: number
  readonly object?: "list"
}

/**
 * A fetch without page starts at 1, and an empty search is left out of the request.
 */
export interface ListRequest {
  readonly page?: number
  readonly search?: string
}
