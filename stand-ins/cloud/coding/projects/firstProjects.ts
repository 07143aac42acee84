/*
 * Supplies the projects that the first two people start with, and says who else may read them. The
 * ids are fixed, so other code can refer to a project before anybody has opened it. Projects are
 * stored here as their owner sees them, changeable; `CodeProjects` asks `readersOf` about each one
 * and makes the read-only copy for a reader. Both lists are built once, when the module loads.
 */
import type { CloudProject } from "#shared/service/code/projects.ts"
import { firstPeople } from "../../people/People.ts"
import { findRepository, goneRepository } from "./repositories.ts"

/**
 * Goes by position: reordering `firstPeople` would hand these projects, and the right to read the
 * shared one, to somebody else.
 */
const [nora, idris] = firstPeople

/** Where sessions without a project are listed. */
export const defaultProjectIdOf = (personId: string): string => `no-project-${personId}`

/**
 * `readersOf` compares with the timetable's id, and `none` has to come from the same function as
 * the default project in `CodeProjects`, or the two would no longer match.
 */
export const codeProjectIds = {
  webShop: "8f4b2c60-0000-4000-8000-000000000001",
  coldRoom: "8f4b2c60-0000-4000-8000-000000000002",
  marketStall: "8f4b2c60-0000-4000-8000-000000000003",
  /** Its repository is gone. */
  milkLedger: "8f4b2c60-0000-4000-8000-000000000004",
  /** Of Idris, who lets Nora read it. */
  timetable: "8f4b2c60-0000-4000-8000-000000000005",
  /** Of Idris alone. */
  readingList: "8f4b2c60-0000-4000-8000-000000000006",
  none: defaultProjectIdOf(nora.id)
}

/**
 * `as const` keeps `kind` the literal "cloud"; as a plain string it wouldn't fit `CloudProject`.
 * Being spread first, these values could be overridden by a single project.
 */
const common = { kind: "cloud", isDefault: false, isReadOnly: false } as const

/**
 * Anybody but the first two people gets an empty list, not an error. The lists are declared
 * further down, so this may only be called once the module has loaded.
 */
export function firstProjectsOf(personId: string): readonly CloudProject[] {
  if (personId === nora.id) return projectsOfNora
  return personId === idris.id ? projectsOfIdris : []
}

/**
 * The order here is the order in which the projects are listed, since nothing sorts them later.
 * The last one keeps a repository that is gone, next to others that `findRepository` has to know
 * by name.
 */
const projectsOfNora: readonly CloudProject[] = [
  {
    ...common,
    id: codeProjectIds.webShop,
    name: "Web shop",
    repositories: [findRepository("web-shop")],
    instructions: "Prices are in cents. Never touch the payment keys. Run npm test before you push."
  },
  {
    ...common,
    id: codeProjectIds.coldRoom,
    name: "Cold room",
    repositories: [findRepository("cold-room"), findRepository("alarm-lights")],
    instructions:
      "The sensors run Python 3.11 and have 512 MB. An alarm may come late, never not at all."
  },
  {
    ...common,
    id: codeProjectIds.marketStall,
    name: "Market stall",
    repositories: [findRepository("market-till"), findRepository("label-printer")]
  },
  {
    ...common,
    id: codeProjectIds.milkLedger,
    name: "Milk ledger",
    repositories: [goneRepository]
  }
]

/**
 * The repository is written out here instead of being looked up by name. The second project has
 * none, so its sessions work in plain `/workspace`. Only the first is shared, through `readersOf`.
 */
const projectsOfIdris: readonly CloudProject[] = [
  {
    ...common,
    id: codeProjectIds.timetable,
    name: "School timetable",
    repositories: [
      {
        provider: "gitlab",
        repoOwner: "northgate",
        repoName: "timetable",
        repoId: "51309417",
        repoUrl: "https://gitlab.com/northgate/timetable",
        defaultBranch: "main"
      }
    ]
  },
  { ...common, id: codeProjectIds.readingList, name: "Reading list", repositories: [] }
]

/** Who else may read a project. */
export const readersOf = (projectId: string): readonly string[] =>
  projectId === codeProjectIds.timetable ? [nora.id] : []
