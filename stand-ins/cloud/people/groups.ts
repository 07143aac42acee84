/*
 * Lists what a share can name by a group id, with members taken from the first people.
 * getGivenRelation searches this list to learn whether such a share reaches a person.
 */
import type { Principal } from "#shared/service/principals.ts"
import { firstPeople } from "./People.ts"

/** Several people, or a program, that something can be given to as one. */
export interface CloudGroup extends Principal {
  readonly organizationId: string
  readonly memberIds: readonly string[]
}

/**
 * Both ids are written out again and must equal those in organizations.ts.
 */
const tidewater = "0b7c7a52-3f0e-4c0d-9a3e-5d1f6c2e8a01"
const nightSchool = "0b7c7a52-3f0e-4c0d-9a3e-5d1f6c2e8a03"
/**
 * By position: Nora has to stay first in firstPeople.
 */
const [nora, idris] = firstPeople.map(({ id }) => id) as [string, string]

export const groups: readonly CloudGroup[] = [
  {
    id: "harbour-crew",
    kind: "group",
    name: "Harbour crew",
    organizationId: tidewater,
    memberIds: [nora, idris]
  },
  {
    id: "bookkeepers",
    kind: "group",
    name: "Bookkeepers",
    organizationId: tidewater,
    memberIds: [nora]
  },
  {
    id: "night-export",
    kind: "service_account",
    name: "Night export",
    organizationId: tidewater,
    memberIds: []
  },
  {
    id: "teachers",
    kind: "group",
    name: "Teachers",
    organizationId: nightSchool,
    memberIds: [nora, idris]
  }
]
