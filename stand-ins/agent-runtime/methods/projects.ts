/*
 * Keeps the local projects as one stored list and the stamps in session records that point to
 * them. Changes to a project rewrite that list through `changeProjects`, and where sessions must
 * follow, both happen inside one `atOnce`. Folders are resolved before they are stored or
 * compared, so two spellings of one folder count as the same. The first root of a project is its
 * main folder, by which sessions without a project are matched.
 */
import { randomUUID } from "node:crypto"
import { realpathSync } from "node:fs"
import { basename, resolve } from "node:path"
import type {
  AppServerLocalProject,
  projectMethods
} from "#shared/desktop/agent-runtime/projects.ts"
import type { ProjectStamp } from "#shared/desktop/agent-runtime/sessions.ts"
import { RequestFailed } from "../connection/RequestFailed.ts"
import { mainFolderOf } from "../machine/worktrees.ts"
import type { SessionStore } from "../store/SessionStore.ts"
import type { HandlersOf } from "./Handlers.ts"

export const projectHandlers: HandlersOf<typeof projectMethods> = {
  "projects/list": (_, { store }) => ({ projects: [...readProjects(store)] }),
  "projects/create": ({ rootPath, name }, { store }) => {
    const project = { id: randomUUID(), name, rootPaths: [resolveFolder(rootPath)] }
    changeProjects(store, (projects) => [...projects, project])
    return { project }
  },
  "projects/link": ({ rootPath, cloudProjectId, name, owner }, { store }) => {
    const folder = resolveFolder(rootPath)
    return store.database.atOnce(() => {
      const projects = readProjects(store)
      const linked = projects.find(({ cloud }) => cloud?.projectId === cloudProjectId)
      const holder = projects.find(({ rootPaths }) => rootPaths.includes(folder))
      // A folder can't serve two cloud projects. A holder without a cloud project is fine: it is
      // either linked itself or merged.
      if (holder?.cloud && holder !== linked) {
        throw new RequestFailed("conflict", `${basename(folder)} is linked to another project`)
      }
      const cloud = { projectId: cloudProjectId, owner: owner ?? null }
      // The project that is linked already comes first, then the folder's own, then a new one; the
      // requested name counts only for a new one. Say P1 is linked with /a and P2 holds /b:
      // linking /b gives P1 the roots /a and /b, and P2 is merged.
      const base = linked ?? holder ?? { id: randomUUID(), name, rootPaths: [folder] }
      // The folder's own project becomes a part of the one that the cloud project has already.
      const merged = linked && holder && holder !== linked ? [holder] : []
      // The roots of `base` go in first and a Set keeps that order, so the main folder stays the
      // same.
      const rootPaths = [
        ...new Set([...base.rootPaths, folder, ...merged.flatMap((other) => other.rootPaths)])
      ]
      const project = { ...base, cloud, rootPaths }
      changeProjects(store, (old) => [
        ...old.filter(
          (other) => other.id !== project.id && !merged.some(({ id }) => id === other.id)
        ),
        project
      ])
      // The merged projects have just left the list, so their sessions must get the new id in the
      // same step.
      for (const { id } of merged) moveSessions(store, id, { kind: "local", id: project.id })
      return { project: { ...project, mergedIds: merged.map(({ id }) => id) } }
    })
  },
  "projects/setCloud": ({ id, cloudProjectId, owner }, { store }) => ({
    project: changeProject(store, id, {
      cloud: cloudProjectId === null ? null : { projectId: cloudProjectId, owner: owner ?? null }
    })
  }),
  "projects/rename": ({ id, name }, { store }) => ({ project: changeProject(store, id, { name }) }),
  "projects/setRoots": ({ id, rootPaths }, { store }) => {
    // Resolving comes before the Set, so a folder and a link to it count once.
    const folders = [...new Set(rootPaths.map(resolveFolder))]
    if (folders.length === 0) throw new RequestFailed("invalid_params", "No folder is left")
    return { project: changeProject(store, id, { rootPaths: folders }) }
  },
  /** Its sessions have none then, until their folder is a project again. */
  "projects/remove": ({ id }, { store }) =>
    store.database.atOnce(() => {
      changeProjects(store, (projects) => projects.filter((project) => project.id !== id))
      moveSessions(store, id, undefined)
    })
}

/** Gives sessions without a project the one whose main folder is theirs alone, or that of their copy. */
export function stampSessions(store: SessionStore): void {
  const rows = store.database.all(
    `SELECT conversation, record ->> 'cwd' AS cwd FROM session
     WHERE record ->> 'project' IS NULL AND record ->> 'cwd' IS NOT NULL AND parent IS NULL`
  )
  if (rows.length === 0) return
  // Projects with the same main folder end up in one group, which is how a shared folder is
  // noticed below.
  const projects = Map.groupBy(readProjects(store), ({ rootPaths }) => rootPaths[0])
  for (const { conversation, cwd } of rows) {
    const folder = resolveFolder(String(cwd))
    // The session's own folder is tried first. If no project has it as its main folder, a worktree
    // of /work is looked up as /work.
    const [project, ...others] =
      projects.get(folder) ?? projects.get(mainFolderOf(folder) ?? folder) ?? []
    // With two projects for one folder there is no telling which is meant, so the session stays
    // without one.
    if (!project || others.length > 0) continue
    store.change(String(conversation), { project: { kind: "local", id: project.id } })
  }
}

const readProjects = (store: SessionStore): readonly AppServerLocalProject[] =>
  store.readThing("projects", [])

const changeProjects = (
  store: SessionStore,
  change: (projects: readonly AppServerLocalProject[]) => readonly AppServerLocalProject[]
): void => void store.changeThing("projects", [], change)

function changeProject(
  store: SessionStore,
  id: string,
  changes: Partial<AppServerLocalProject>
): AppServerLocalProject {
  // Set from within the callback, which has to run before `changeProjects` returns. If no id
  // matches it stays undefined, and the caller gets "not_found".
  let changed: AppServerLocalProject | undefined
  changeProjects(store, (projects) =>
    projects.map((project) =>
      project.id === id ? (changed = { ...project, ...changes }) : project
    )
  )
  if (changed) return changed
  throw new RequestFailed("not_found", `Local project not found: ${id}`)
}

function moveSessions(store: SessionStore, from: string, project: ProjectStamp | undefined): void {
  const sql = `SELECT conversation FROM session WHERE record ->> '$.project.kind' = 'local'
    AND record ->> '$.project.id' = ?`
  for (const { conversation } of store.database.all(sql, from)) {
    store.change(String(conversation), { project })
  }
}

/** A folder that is gone keeps its name. */
function resolveFolder(folder: string): string {
  try {
    // This follows links, and throws when the folder doesn't exist; then the path is only made
    // absolute.
    return realpathSync(folder)
  } catch {
    return resolve(folder)
  }
}
