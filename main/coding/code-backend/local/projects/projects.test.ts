/*
 * Checks how local projects are created, merged, linked, shown to accounts and used to place
 * sessions. Most tests work on real folders and git checkouts from the `aProjectHost` fixture; the
 * one for a failing runtime has a handmade backend, and the one for stamps uses plain project
 * objects. Steps within a test build on each other, since they change the same projects.
 */
import { mkdirSync, rmSync, symlinkSync } from "node:fs"
import { join } from "node:path"
import { expect, it } from "vitest"
import { aRequest } from "../fixtures/aBackend.ts"
import type { OwnedLocalProject } from "../LocalBackend.ts"
import { buildProjectStamps } from "./buildProjectStamps.ts"
import { aProjectHost } from "./fixtures/aProjectHost.ts"
import { LocalCodeProjects } from "./LocalCodeProjects.ts"

it("has one project for a main folder, however that is called and however often it is asked", async () => {
  const { backend, folder, aFolder } = await aProjectHost()
  const { projects } = backend
  const link = `${folder}-link`
  symlinkSync(folder, link)
  // Both paths resolve to one folder and so wait in the same queue. The second call finds the
  // project of the first, and its name is not used.
  const [first, again] = await Promise.all([
    projects.createLocalProject(folder, "Work"),
    projects.createLocalProject(link, "Other name")
  ])
  expect(again).toEqual(first)
  expect(await projects.projects()).toEqual([first])
  const second = aFolder("second")
  await projects.setLocalProjectRoots(first.id, [folder, second])
  // `second` is a further folder of the first project. Only main folders count when a project is
  // looked for, so a new one is made.
  const own = await projects.createLocalProject(second, "Second")
  expect(own.id).not.toBe(first.id)
  expect(await projects.mainFolderProjectId(link)).toBe(first.id)
  await projects.setLocalProjectRoots(own.id, [folder])
  // Two projects claim it now.
  expect(await projects.mainFolderProjectId(folder)).toBeUndefined()
})

it("serves a merged project under the one that has its folder now", async () => {
  const { backend, folder, aFolder } = await aProjectHost()
  const { projects } = backend
  // `two` is just a folder so far, while `folder` has a project of its own.
  const [one, two] = [await projects.createLocalProject(folder, "One"), aFolder("two")]
  const { link } = await projects.linkLocalProject({
    rootPath: two,
    projectId: "cloud",
    projectName: "Cloud"
  })
  backend.spares.warm(one.id)
  // The cloud project already has a local one with `two`. Bringing in `folder` merges its project
  // into that, so `one.id` is no longer listed.
  const merged = await projects.linkLocalProject({
    rootPath: folder,
    projectId: "cloud",
    projectName: "Cloud"
  })
  const survivor = link.projectId
  expect(merged.link).toEqual({ ...link, directoryPath: folder })
  // It waits in a folder that is another project's now.
  expect(backend.spares.isFor(one.id)).toBe(false)
  // The two ids get there by different ways: `one.id` through the recorded merge, "cloud" through
  // the cloud project behind the survivor.
  expect(await Promise.all([one.id, "cloud"].map((id) => projects.currentProjectId(id)))).toEqual([
    survivor,
    survivor
  ])
  // The survivor's own folder stays the main one, and the merged one follows.
  expect(await projects.directoryPaths(one.id)).toEqual([two, folder])
  expect(await projects.renameLocalProject(one.id, "Both")).toMatchObject({ id: survivor })
  expect(await projects.moveTarget(one.id)).toEqual({ kind: "local", id: survivor })
  // Whoever deletes the project of before does not mean all that it has become a part of.
  await projects.removeLocalProject(one.id)
  // Removal does not follow merges: `one.id` matches nothing in the listing, so nothing is sent.
  expect(await projects.projects()).toHaveLength(1)
})

it("shows nobody the cloud project of another account", async () => {
  const { backend, account, folder } = await aProjectHost()
  const { projects } = backend
  const { id } = await projects.createLocalProject(folder, "Work")
  await projects.setLocalProjectCloud(id, "cloud", "ann")
  // Changes the signed-in account without touching the projects. The kept listing is narrowed to
  // the account on each read, so the new one counts at once.
  const cloudFor = async (owner: string | null) => {
    account.owner = owner
    return (await projects.projects())[0]?.cloud
  }
  expect(await cloudFor("ann")).toEqual({ state: "backed", projectId: "cloud", owner: "ann" })
  expect(await cloudFor("ben")).toEqual({ state: "other_account" })
  expect(await cloudFor(null)).toEqual({ state: "other_account" })
  // Without an owner the cloud project is visible to whoever is signed in, here "ben".
  await projects.setLocalProjectCloud(id, "cloud", null)
  expect(await cloudFor("ben")).toMatchObject({ state: "backed", projectId: "cloud" })
})

it("knows where sessions of a project run, move and may look", async () => {
  const { backend, folder, git, aFolder } = await aProjectHost()
  const { projects } = backend
  const second = aFolder("second")
  const { id } = await projects.createLocalProject(folder, "Work")
  await projects.setLocalProjectRoots(id, [folder, second])
  // Lies outside the project's folders, so it can only turn up through the worktrees of `folder`.
  const worktree = join(aFolder("trees"), "side")
  git("worktree", "add", "--quiet", "-b", "side", worktree)

  // The worktree comes right after the folder that it belongs to, before the next root.
  expect(await projects.projectCwds(id)).toEqual([folder, worktree, second])
  expect(await projects.accessRoots(id, folder)).toEqual([second])
  expect(await projects.sessionFolders(id, folder)).toEqual([folder, second])
  // Both ids lead to the session's own folder, but by different ways: the first is the default id,
  // the second a project that isn't found.
  expect(await projects.sessionFolders("no-project", folder)).toEqual([folder])
  expect(await projects.sessionFolders("gone", folder)).toEqual([folder])
  // With no folder of its own, the session has nothing to fall back on, so the error comes
  // through.
  await expect(projects.sessionFolders("gone", null)).rejects.toThrow(
    "Local project not found: gone"
  )
  // What is neither the default id nor a local project is taken for a cloud project.
  const stamps = await Promise.all(["no-project", "cloud"].map((to) => projects.sessionProject(to)))
  expect(stamps).toEqual([{ kind: "none" }, { kind: "cloud", id: "cloud" }])
  expect(await projects.moveTarget("no-project")).toEqual({ kind: "none" })
  await expect(projects.moveTarget("cloud")).rejects.toThrow(
    "A local session cannot move to cloud project cloud"
  )
  backend.spares.warm(id)
  // A claimed spare works in the main folder, although the project has two.
  expect((await projects.claimSpare(id))?.state.session.cwd).toBe(folder)
})

it("goes on with less while the projects can't be listed", async () => {
  // The listing needs `catalogueConnection` and fails, while the host still answers. That
  // separates what depends on the projects from what does not.
  const projects = new LocalCodeProjects({
    catalogueConnection: () => Promise.reject(new Error("The runtime is away")),
    connectionPool: { liveCatalogue: () => undefined },
    host: { owner: async () => "ann", systemDefaultProjectId: async () => "no-project" },
    spares: { claim: async () => null, drop: () => {}, isFor: () => false },
    worktrees: { listProjectCwdsOrFallback: async (folder) => [folder] }
  })
  // Nothing is listed yet and no connection is live, so the answer is empty without an attempt to
  // connect.
  expect(await projects.projectsIfLive()).toEqual([])
  expect(await projects.projectStamps()).toBeNull()
  expect(await projects.sessionProject("p1")).toBeNull()
  // The default id comes from the host, so this is known even now, unlike the place of "p1" above.
  expect(await projects.sessionProject("no-project")).toEqual({ kind: "none" })
  expect(await projects.accessRoots("p1", "/a")).toEqual([])
  expect(await projects.mainFolderProjectId("/a")).toBeUndefined()
  // The failed listing is turned into "not found" on the way, and that allows the fallback to the
  // given folder.
  expect(await projects.sessionFolders("p1", "/a")).toEqual(["/a"])
})

const aProject = (id: string, cloud?: OwnedLocalProject["cloud"]): OwnedLocalProject => ({
  id,
  name: id,
  rootPaths: [],
  ...(cloud && { cloud })
})

it("places sessions by the project that they were started in", async () => {
  const projects = [
    aProject("a", { state: "backed", projectId: "cloud-a" }),
    aProject("b", { state: "other_account" })
  ]
  const stamps = buildProjectStamps(projects, "ann", async () => "no-project")
  // "a" has its own stamp and that of its cloud project, "b" hides the cloud project of another
  // account, and "c" is not listed at all.
  expect(["a", "b", "c"].map((id) => stamps.stampsOf(id))).toEqual([
    [
      { kind: "local", id: "a" },
      { kind: "cloud", id: "cloud-a" }
    ],
    [{ kind: "local", id: "b" }],
    []
  ])
  expect(stamps.projectIdOf({ kind: "cloud", id: "cloud-a" })).toBe("a")
})

it("finds what a chosen folder is", async () => {
  const { backend, folder, git, aFolder } = await aProjectHost()
  const { projects } = backend
  const { links } = projects
  // A folder within the checkout, to show that the whole checkout is what gets described.
  mkdirSync(join(folder, "src"))
  // Given in the SSH form, and expected below as a web address.
  git("remote", "add", "origin", "git@github.com:Ann/tools.git")
  // Read from git, because the name of the first branch depends on how git is set up.
  const branch = git("branch", "--show-current").trim()
  const root = {
    directoryPath: folder,
    directoryName: "work",
    git: {
      githubRepoUrl: "https://github.com/Ann/tools",
      defaultBranch: branch,
      currentBranch: branch
    }
  }
  const { id } = await projects.createLocalProject(folder, "Work")
  expect(await links.resolveRoot({ rootPath: join(folder, "src") })).toEqual({
    eligible: true,
    root,
    savedLink: { projectId: id, projectName: "Work", directoryPath: folder, canMove: true }
  })
  const plain = aFolder("plain")
  expect(await links.resolveRoot({ rootPath: plain })).toEqual({
    eligible: true,
    root: { directoryPath: plain, directoryName: "plain" }
  })
  // The path of a removed folder can still be resolved to its name; it is the folder check that
  // turns it down.
  rmSync(plain, { recursive: true })
  expect(await links.resolveRoot({ rootPath: plain })).toEqual({ eligible: false })
  expect(await links.resolveRoot({ rootPath: join(folder, "notes.md") })).toEqual({
    eligible: false
  })
})

it("links a folder with a project of this machine, and unlinks it", async () => {
  const { backend, folder, aFolder } = await aProjectHost()
  const { projects } = backend
  const { links } = projects
  const [second, third] = [aFolder("second"), aFolder("third")]
  const { id } = await projects.createLocalProject(folder, "Work")
  // Hides the imported `join` within this test: here it links a folder with the project "Work".
  const join = (rootPath: string) => links.link({ rootPath, projectId: id, projectName: "Work" })
  expect(await join(second)).toEqual({
    link: { projectId: id, projectName: "Work", directoryPath: second }
  })
  await projects.createLocalProject(third, "Third")
  // `third` is the main folder of a project by now, and a link between local projects does not
  // take it away.
  await expect(join(third)).rejects.toMatchObject({ code: "conflict" })
  await links.unlink({ projectId: id, directoryPath: second })
  // With a cloud project behind it, that one gets the folder.
  await projects.setLocalProjectCloud(id, "cloud", "ann")
  // The same call now goes by the cloud project, as the local one has got one behind it.
  await join(second)
  // The cloud id finds the local project, too, and the added folder comes last.
  expect(await projects.directoryPaths("cloud")).toEqual([folder, second])
  await links.unlink({ projectId: id, directoryPath: second })
  // This is the last folder, so the connection with the cloud ends instead. The project below has
  // its folder still, but no `cloud`.
  await links.unlink({ projectId: id, directoryPath: folder })
  expect(await projects.projects()).toContainEqual({ id, name: "Work", rootPaths: [folder] })
})

it("gives a folder's own project to one of the cloud, under the name that was chosen", async () => {
  const { backend, folder, aFolder } = await aProjectHost()
  const { projects } = backend
  const { links } = projects
  const second = aFolder("second")
  const { id } = await projects.createLocalProject(folder, "Work")
  await projects.setLocalProjectRoots(id, [folder, second])
  // The second one would come along.
  expect(await links.savedLink(folder)).toMatchObject({ canMove: false })
  await projects.setLocalProjectRoots(id, [folder])
  expect(await links.savedLink(folder)).toMatchObject({ canMove: true })

  // No local project is known for "cloud", so the id is taken as a cloud one. The folder's project
  // keeps its id and is renamed from "Work" to "Shop".
  const { link } = await links.link({ rootPath: folder, projectId: "cloud", projectName: "Shop" })
  expect(link).toMatchObject({ projectId: id, projectName: "Shop" })
  expect(await projects.projects()).toMatchObject([{ id, name: "Shop" }])
  // It has a single folder again, but now a cloud project as well, which rules out a move.
  expect(await links.savedLink(folder)).toMatchObject({ canMove: false })
})

it("loses no session with its project", async () => {
  const { backend, folder } = await aProjectHost()
  const { projects, sessionRoutes } = backend
  const { id: projectId } = await projects.createLocalProject(folder, "Work")
  const { id } = await sessionRoutes.create(aRequest(projectId, "What is in here?"))
  const list = async (project: string) =>
    (await sessionRoutes.list({ projectId: project })).items.map((session) => session.id)
  expect(await list(projectId)).toEqual([id])
  await projects.removeLocalProject(projectId)
  // With its project gone, the session is listed among those without one.
  expect(await list("no-project")).toEqual([id])
  const again = await projects.createLocalProject(folder, "Work")
  // The new project has the same main folder, and the session from before shows up in its list.
  expect(await list(again.id)).toEqual([id])
})
