import { TRPCError } from "@trpc/server"
import type { Workspace } from "#shared/service/workspace.ts"
import type { CloudData } from "../base/CloudData.ts"
import type { CloudOrganization } from "./organizations.ts"
import type { People, Person } from "./People.ts"

/** By organization, the workspace in which the person was last; and the organization itself. */
interface Place {
  readonly organizationId?: string
  readonly workspaceIds: Readonly<Record<string, string>>
}

/** Whom the service answers, where that person is at work, and what it keeps for the person. */
export class Account {
  /** Kept for the person, wherever at work. */
  readonly own: CloudData
  readonly #id: string
  readonly #people: People
  readonly #data: CloudData
  /** Whatever the person has open. */
  readonly #fixedPlace: Place | undefined

  constructor(id: string, people: People, data: CloudData, fixedPlace?: Place) {
    this.#id = id
    this.#people = people
    this.#data = data
    this.#fixedPlace = fixedPlace
    this.own = data.within(id)
  }

  /** The same person, for what goes on in a workspace while another one may be open. */
  at(organizationId: string, workspaceId: string): Account {
    const workspaceIds = { [organizationId]: workspaceId }
    return new Account(this.#id, this.#people, this.#data, { organizationId, workspaceIds })
  }

  get person(): Person {
    const person = this.#people.find(this.#id)
    if (!person) throw new TRPCError({ code: "UNAUTHORIZED" })
    return person
  }

  get organizations(): readonly CloudOrganization[] {
    return this.#people.organizationsOf(this.person)
  }

  get organization(): CloudOrganization {
    const { organizations } = this
    const { organizationId } = this.#place
    return organizations.find(({ id }) => id === organizationId) ?? organizations[0]!
  }

  get workspace(): Workspace {
    const { id, workspaces } = this.organization
    const workspaceId = this.#place.workspaceIds[id]
    return workspaces.find(({ id }) => id === workspaceId) ?? workspaces[0]!
  }

  /** Kept for the person in the open workspace alone. */
  get here(): CloudData {
    return this.own.within(this.workspace.id)
  }

  /** Kept for everybody in the open workspace. */
  get shared(): CloudData {
    return this.#data.within(this.workspace.id)
  }

  /** Kept for everybody in the open organization. */
  get ofOrganization(): CloudData {
    return this.#data.within(this.organization.id)
  }

  /** Everybody who works in the open organization. */
  get colleagues(): readonly Person[] {
    return this.#people.in(this.organization.id)
  }

  /** By what has been published, whose it is. */
  get owners(): CloudData {
    return this.#data.within("owners")
  }

  /** What is kept for somebody, to read there what that person has published. */
  ownOf(personId: string): CloudData {
    return this.#data.within(personId)
  }

  /** The same for the open workspace alone. */
  hereOf(personId: string): CloudData {
    return this.ownOf(personId).within(this.workspace.id)
  }

  /** With everything that is kept for the person alone. */
  remove(): void {
    this.#people.remove(this.#id)
    this.own.clear()
  }

  enterOrganization(organizationId: string): void {
    if (!this.organizations.some(({ id }) => id === organizationId)) throw notYours()
    this.own.write("place", { ...this.#place, organizationId })
  }

  enterWorkspace(workspaceId: string): void {
    const { id, workspaces } = this.organization
    if (!workspaces.some(({ id }) => id === workspaceId)) throw notYours()
    const { workspaceIds } = this.#place
    this.own.write("place", {
      organizationId: id,
      workspaceIds: { ...workspaceIds, [id]: workspaceId }
    })
  }

  get #place(): Place {
    return this.#fixedPlace ?? this.own.read<Place>("place", { workspaceIds: {} })
  }
}

const notYours = (): TRPCError =>
  new TRPCError({ code: "FORBIDDEN", message: "You don't belong to it." })
