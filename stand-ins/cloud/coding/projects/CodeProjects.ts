/*
 * Keeps a person's coding projects and decides which of them that person may change. Reading joins
 * three sources: the person's own stored list, projects of others that name the person as a
 * reader, and a default project that is built on demand and never stored. Changing and deleting go
 * through `#findOwn`, which turns away the default and the read-only ones. Each write replaces the
 * whole own list, and names and repositories are checked before it, so a refused request leaves
 * the stored list untouched.
 */
import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import type { CloudProject, NewRepository, RepositoryDraft } from "#shared/service/code/projects.ts"
import {
  BUILT_IN_HOSTS_ONLY,
  decomposeRepositoryUrl
} from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import type { Account } from "../../people/Account.ts"
import { firstPeople } from "../../people/People.ts"
import { codingData, isFirstOrganization } from "../codingData.ts"
import { defaultProjectIdOf, firstProjectsOf, readersOf } from "./firstProjects.ts"

/**
 * A field that is undefined stays as it is. Empty values do count: empty instructions replace the
 * old ones, and an empty list takes away all repositories.
 */
interface Change {
  readonly name?: string | undefined
  readonly instructions?: string | undefined
  readonly repositories?: readonly NewRepository[] | undefined
}

/** The projects that one person sees: own ones, and what others let everybody at work read. */
export class CodeProjects {
  readonly #account: Account

  constructor(account: Account) {
    this.#account = account
  }

  /** The newest first. The one for sessions without a project is none of them. */
  all(): readonly CloudProject[] {
    const { id } = this.#account.person
    const own = this.#readOf(id)
    // Only the first people are searched for shared projects. The person is left out, or an own
    // project that lists them as a reader would come twice, the second time as read-only.
    const others = firstPeople
      .filter((person) => person.id !== id)
      .flatMap((person) => this.#readOf(person.id))
      .filter((project) => readersOf(project.id).includes(id))
      .map(asReadOnly)
    return [...own, ...others]
  }

  /**
   * Built anew on each call, with an id derived from the person's, so it is the same project each
   * time without being stored.
   */
  get systemDefault(): CloudProject {
    return {
      kind: "cloud",
      id: defaultProjectIdOf(this.#account.person.id),
      name: "No project",
      repositories: [],
      isDefault: true,
      isReadOnly: false
    }
  }

  /**
   * Looks only among what the person may see. A project that exists but isn't shared with them
   * gives the same NOT_FOUND as an id that was never used.
   */
  find(id: string): CloudProject {
    const project = [...this.all(), this.systemDefault].find((project) => project.id === id)
    if (!project) throw new TRPCError({ code: "NOT_FOUND", message: "There is no such project." })
    return project
  }

  /**
   * `toName` and `complete` throw before anything is written. Without instructions the key is left
   * out altogether instead of being set to undefined.
   */
  create(project: Change & { readonly name: string }): CloudProject {
    const created: CloudProject = {
      kind: "cloud",
      id: randomUUID(),
      name: toName(project.name),
      repositories: (project.repositories ?? []).map(complete),
      ...(project.instructions !== undefined && { instructions: project.instructions }),
      isDefault: false,
      isReadOnly: false
    }
    // Put in front, which is what keeps the list newest first.
    this.#write([created, ...this.#own])
    return created
  }

  /**
   * Repositories are replaced as a whole and not merged, so a caller who wants to add one has to
   * send the old ones, too.
   */
  change(id: string, { name, instructions, repositories }: Change): CloudProject {
    const changed: CloudProject = {
      ...this.#findOwn(id),
      ...(name !== undefined && { name: toName(name) }),
      ...(instructions !== undefined && { instructions }),
      ...(repositories && { repositories: repositories.map(complete) })
    }
    // The project keeps its place, so a change doesn't move it to the top.
    this.#write(this.#own.map((project) => (project.id === id ? changed : project)))
    return changed
  }

  delete(id: string): void {
    // Called only for what it throws: without it, deleting an unknown or read-only project would
    // quietly do nothing.
    this.#findOwn(id)
    this.#write(this.#own.filter((project) => project.id !== id))
  }

  /**
   * Throws NOT_FOUND for what the person can't see, and FORBIDDEN for what they see but may not
   * change.
   */
  #findOwn(id: string): CloudProject {
    const { isDefault, isReadOnly } = this.find(id)
    if (isDefault || isReadOnly) {
      throw new TRPCError({ code: "FORBIDDEN", message: "This project can't be changed." })
    }
    // Always finds one: `all` marks every project of others as read-only and the default is turned
    // away above, so only an own project gets this far.
    return this.#own.find((project) => project.id === id)!
  }

  get #own(): readonly CloudProject[] {
    return this.#readOf(this.#account.person.id)
  }

  /**
   * People outside the first organization start with an empty list instead of the first projects.
   * Nothing here checks who may read; for projects of others, `all` does that with `readersOf`.
   */
  #readOf(personId: string): readonly CloudProject[] {
    const first = isFirstOrganization(this.#account) ? firstProjectsOf(personId) : []
    return codingData(this.#account, personId).read("projects", first)
  }

  /**
   * Names no person, while `#readOf` does. The two must reach the same data for the account's own
   * person, or `#own` would miss what was just written.
   */
  #write(projects: readonly CloudProject[]): void {
    codingData(this.#account).write("projects", projects)
  }
}

/**
 * Marks a copy, so the owner's project stays changeable.
 */
const asReadOnly = (project: CloudProject): CloudProject => ({ ...project, isReadOnly: true })

/**
 * Gives the name without spaces around it: "  Cold room " becomes "Cold room", and a name of
 * spaces alone is refused.
 */
function toName(name: string): string {
  if (name.trim()) return name.trim()
  throw new TRPCError({ code: "BAD_REQUEST", message: "A project needs a name." })
}

/** In which the project's sessions work, on machines of their own. */
export function folderOf({ repositories: [first] }: Pick<CloudProject, "repositories">): string {
  // The first repository alone decides: one named "timetable" gives `/workspace/timetable`,
  // whatever follows it. Without repositories, or with a first one that has no `repoName`, it is
  // `/workspace`. Reordering a project's repositories can therefore change its folder.
  return first && "repoName" in first ? `/workspace/${first.repoName}` : "/workspace"
}

/** Of a folder's remote only address and branch are known. */
function complete({ repoId, defaultBranch, ...draft }: NewRepository): RepositoryDraft {
  // A provider named in the draft is handed to the address parser. Without one, only the built-in
  // hosts are accepted.
  const source = draft.provider ? { gitProvider: draft.provider } : BUILT_IN_HOSTS_ONLY
  const found = decomposeRepositoryUrl(draft.repoUrl, source)
  if (!found.ok) {
    const message = `No repository of GitHub or GitLab: ${draft.repoUrl}`
    throw new TRPCError({ code: "BAD_REQUEST", message })
  }
  const { repoUrl, repoOwner, repoName, gitProvider: provider } = found
  // Owner, name and address come from the parsed address, not from the draft. Without a `repoId`
  // the address stands in for it, so the field is always filled.
  return { repoUrl, provider, repoOwner, repoName, defaultBranch, repoId: repoId ?? repoUrl }
}
