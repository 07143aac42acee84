/*
 * Reads and changes a person's list of projects, which is stored as a whole under one key of the
 * account's data. The class holds no list of its own: every change reads the current one through
 * `all`, builds a new array and writes it back through `#keep`. The array's order is the order of
 * the projects.
 */
import { TRPCError } from "@trpc/server"
import { randomUUID } from "node:crypto"
import type { NewProject, Project, ProjectPlace } from "#shared/service/project.ts"
import type { Account } from "../people/Account.ts"
import { firstProjects } from "./first-chats/firstProjects.ts"

/** One person's projects in the open workspace, in the person's order. */
export class Projects {
  readonly #account: Account

  constructor(account: Account) {
    this.#account = account
  }

  get all(): readonly Project[] {
    const { here, person, workspace } = this.#account
    return here.read("projects", firstProjects(person.id, workspace.id))
  }

  find(id: string): Project {
    const project = this.all.find((project) => project.id === id)
    if (!project) throw new TRPCError({ code: "NOT_FOUND", message: "There is no such project." })
    return project
  }

  /** The newest stands on top. */
  create(project: NewProject): Project {
    // The id and the flag come after the spread, so they win over values of the same name in the
    // request.
    const created: Project = { ...project, id: randomUUID(), crossChatContextEnabled: true }
    this.#keep([created, ...this.all])
    return created
  }

  /**
   * Keeps the project's place in the list. An unknown id throws in `find` before anything is
   * written.
   */
  change({ id, ...change }: Pick<Project, "id"> & Partial<Project>): Project {
    const changed = { ...this.find(id), ...change }
    this.#keep(this.all.map((project) => (project.id === id ? changed : project)))
    return changed
  }

  /** Right below another one, or on top of them. */
  move({ id, previousProjectId }: Omit<ProjectPlace, "nextProjectId">): void {
    const moved = this.find(id)
    const others = this.all.filter((project) => project.id !== id)
    // Counted without the moved project, so its old place can't shift the result. With others a, c
    // and previous a, the index 0 becomes 1, which gives a, moved, c. No match gives -1, hence 0,
    // the top.
    const place = others.findIndex((project) => project.id === previousProjectId) + 1
    this.#keep(others.toSpliced(place, 0, moved))
  }

  delete(id: string): void {
    // Called only for its error when the id is unknown. Chats are left as they are here;
    // `Chats.leaveProject` detaches them.
    this.find(id)
    this.#keep(this.all.filter((project) => project.id !== id))
  }

  #keep(projects: readonly Project[]): void {
    this.#account.here.write("projects", projects)
  }
}
