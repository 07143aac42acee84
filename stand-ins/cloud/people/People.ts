/*
 * Keeps the people and the organizations that newcomers get, as two lists in the given store.
 * Reading goes through two private getters with the built-in people and an empty list as
 * fallbacks; a change builds a whole new list from what was read and writes it back. Where
 * somebody belongs follows from the keys of that person's roles alone, which are matched with the
 * ids of organizations.
 */
import type { Organization } from "#shared/service/organization.ts"
import type { CloudData } from "../base/CloudData.ts"
import { organizations, ownOrganization, type CloudOrganization } from "./organizations.ts"

export interface Person {
  readonly id: string
  readonly name: string
  readonly email: string
  /** By organization, what the person is there. */
  readonly roles: Readonly<Record<string, Organization["role"]>>
  /** Of those who make the service. */
  readonly isMaker?: boolean
}

/**
 * Taken by position, so the order of organizations has to stay, or the roles below would go to the
 * wrong places.
 */
const [tidewater, halden, nightSchool] = organizations.map(({ id }) => id) as [
  string,
  string,
  string
]

/** The two people whom the service knows from the beginning. */
export const firstPeople: readonly [Person, Person] = [
  {
    id: "c3d5e1f0-7f34-4d0e-a1b4-2e9c61d0aa01",
    name: "Nora Lindqvist",
    email: "nora@tidewater.example",
    roles: { [tidewater]: "admin", [halden]: "member", [nightSchool]: "member" }
  },
  {
    id: "c3d5e1f0-7f34-4d0e-a1b4-2e9c61d0aa02",
    name: "Idris Okafor",
    email: "idris@northgate.example",
    roles: { [nightSchool]: "admin", [tidewater]: "member" },
    isMaker: true
  }
]

/** Who uses the service, and where. */
export class People {
  readonly #data: CloudData

  constructor(data: CloudData) {
    this.#data = data
  }

  find(id: string): Person | undefined {
    return this.#all.find((person) => person.id === id)
  }

  /** Somebody new, with an organization of their own. */
  add({ id, name, email }: Pick<Person, "id" | "name" | "email">): Person {
    const organization = ownOrganization(`own-${id}`, name)
    const person: Person = { id, name, email, roles: { [organization.id]: "admin" } }
    // Written before the person, so that nobody is stored with a role in an organization that
    // isn't stored yet.
    this.#data.write("organizations", [...this.#ownOrganizations, organization])
    this.#data.write("people", [...this.#all, person])
    return person
  }

  change(id: string, change: Partial<Pick<Person, "name" | "email">>): void {
    // An unknown id leaves everybody as they were.
    const people = this.#all.map((person) => (person.id === id ? { ...person, ...change } : person))
    this.#data.write("people", people)
  }

  remove(id: string): void {
    const people = this.#all.filter((person) => person.id !== id)
    this.#data.write("people", people)
  }

  in(organizationId: string): readonly Person[] {
    return this.#all.filter(({ roles }) => organizationId in roles)
  }

  organizationsOf({ roles }: Person): readonly CloudOrganization[] {
    // The order is that of this list, not of the roles: Idris has the night school first among his
    // roles, yet gets Tidewater first, and Account falls back on the first.
    return [...organizations, ...this.#ownOrganizations].filter(({ id }) => id in roles)
  }

  get #all(): readonly Person[] {
    return this.#data.read("people", firstPeople)
  }

  get #ownOrganizations(): readonly CloudOrganization[] {
    return this.#data.read("organizations", [])
  }
}
