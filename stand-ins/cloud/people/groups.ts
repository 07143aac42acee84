import type { Principal } from "#shared/service/principals.ts"

/** Several people, or a program, that something can be given to as one. */
export interface CloudGroup extends Principal {
  readonly organizationId: string
}

const tidewater = "0b7c7a52-3f0e-4c0d-9a3e-5d1f6c2e8a01"
const nightSchool = "0b7c7a52-3f0e-4c0d-9a3e-5d1f6c2e8a03"

export const groups: readonly CloudGroup[] = [
  { id: "harbour-crew", kind: "group", name: "Harbour crew", organizationId: tidewater },
  { id: "bookkeepers", kind: "group", name: "Bookkeepers", organizationId: tidewater },
  { id: "night-export", kind: "service_account", name: "Night export", organizationId: tidewater },
  { id: "teachers", kind: "group", name: "Teachers", organizationId: nightSchool }
]
