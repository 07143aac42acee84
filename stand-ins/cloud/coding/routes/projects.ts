/*
 * Hands project calls on to the stored projects. Deleting also touches the sessions: the project
 * goes first, so a delete that throws leaves them where they were.
 */
import type { Handlers } from "../codeRouter.ts"
import type { Coding } from "../Coding.ts"
import { pageByPlace } from "../paging.ts"

type Projects = Omit<Handlers<"projects">, "createLocal">

export const projects = ({ projects, sessions }: Coding): Projects => ({
  list: (page) => pageByPlace(projects.all(), page),
  byId: ({ id }) => projects.find(id),
  getSystemDefault: () => projects.systemDefault,
  create: (project) => projects.create(project),
  update: ({ id, ...change }) => projects.change(id, change),
  /** Its sessions stay, and are in no project then. */
  delete({ id }) {
    projects.delete(id)
    // To be in no project is to be in the system default one.
    const { id: projectId } = projects.systemDefault
    for (const session of sessions.all()) {
      if (session.projectId === id) sessions.change(session.id, { projectId })
    }
  }
})
