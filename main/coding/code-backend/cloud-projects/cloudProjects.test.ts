/*
 * Checks how projects of this machine are paired with cloud projects, using an in-memory cloud and
 * an in-memory machine. Both fakes hold plain mutable state, which a test changes between calls to
 * make an answer, a write or a delete fail. The tests look at what the caller gets and also at
 * what is left on each side, because a doubled or orphaned cloud project shows only there.
 * Repositories, candidates, listings and hosts are checked with hand-made input.
 */
import { TRPCError } from "@trpc/server"
import { expect, it } from "vitest"
import type { CloudProject, NewRepository, Project } from "#shared/service/code/projects.ts"
import { RefusalDetails } from "#shared/service/procedures.ts"
import type { OwnedLocalProject } from "../local/LocalBackend.ts"
import type { LocalCode } from "../local/LocalCode.ts"
import { ownedLocalProject } from "../local/projects/ownedLocalProject.ts"
import type { CloudProjects } from "./CloudProjects.ts"
import { cloudRepositoriesForCreate } from "./cloudRepositoriesForCreate.ts"
import { createCloudProjectForFolder, ensureCloudProject } from "./ensureCloudProject.ts"
import { listWithLocalProjects } from "./listWithLocalProjects.ts"
import { localProjectCandidates } from "./localProjectCandidates.ts"
import { localOnlyProjectHosts } from "./projectHosts.ts"
import { unansweredProjects } from "./unansweredProjects.ts"

const request = { forwardedHeaders: {} }
/**
 * Stands for a cloud whose answer is unknown. Its HTTP status is 503, so createRecordedProject
 * does not take it for a refusal and keeps its note of the attempt.
 */
const unavailable = (): TRPCError => new TRPCError({ code: "SERVICE_UNAVAILABLE" })

const aCloudProject = (id: string, more: Partial<CloudProject> = {}): CloudProject => ({
  kind: "cloud",
  id,
  name: id,
  repositories: [],
  isDefault: false,
  isReadOnly: false,
  ...more
})

const aRepository = ({ repoUrl, defaultBranch }: NewRepository) => ({
  repoUrl,
  defaultBranch,
  provider: "github" as const,
  repoId: "1",
  repoOwner: "ann",
  repoName: "tools"
})

/** Does what it is asked, and can then lose the answer. Its lists have one project a page. */
function aCloud(projects: readonly CloudProject[] = []) {
  // The copy matters: new projects go into it, while the projects parameter stays as it was at the
  // start and serves as the outdated list.
  const cloud = { projects: [...projects], isLosingAnswers: false, canDelete: true }
  const procedures = {
    list: {
      // A caller that leaves out the fresh-only context gets the outdated list, and so would miss
      // a project that was made a moment ago.
      query: async (
        { cursor }: { cursor?: string | null },
        { context }: { context: Readonly<Record<string, unknown>> }
      ) => {
        // Between it and this machine is a cache.
        const listed = "isFreshOnly" in context ? cloud.projects : projects
        // The cursor is an index written as text. With two projects, no cursor gives the first one
        // and "1" as the next cursor; "1" gives the second one and null. A reader that stops after
        // one page misses projects.
        const place = Number(cursor ?? 0)
        const nextCursor = place + 1 < listed.length ? String(place + 1) : null
        return { items: listed.slice(place, place + 1), nextCursor }
      }
    },
    create: {
      mutate: async (input: { name: string; repositories: NewRepository[] }) => {
        // The number is the count of projects at that moment: beside one older project the new one
        // is cloud-1, and after a delete an id can come up again.
        const id = `cloud-${cloud.projects.length}`
        const { name, repositories } = input
        const made = aCloudProject(id, { name, repositories: repositories.map(aRepository) })
        cloud.projects.push(made)
        // Thrown after the push, so the project exists although the caller sees a failure.
        if (cloud.isLosingAnswers) throw unavailable()
        return made
      }
    },
    delete: {
      mutate: async ({ id }: { id: string }) => {
        if (!cloud.canDelete) throw unavailable()
        cloud.projects = cloud.projects.filter((project) => project.id !== id)
      }
    }
  }
  // Assigns onto the same object that the procedures close over, so a flag that a test sets on the
  // result takes effect in the next call.
  return Object.assign(cloud, { procedures: procedures as unknown as CloudProjects })
}

const root = { directoryPath: "/work", directoryName: "work" }

/** One project of this machine, or only its folder. */
function aMachine({ hasProject = true } = {}) {
  const stored = { id: "p1", name: "Tools", rootPaths: ["/work"], cloud: null as never }
  const machine = { projects: hasProject ? [stored] : [], canWrite: true, owner: "ann", root }
  // Every write of a link ends here, so canWrite breaks them all at once. It replaces the whole
  // list, which is also how a machine with only a folder comes to have project p1.
  const back = (projectId: string | null, owner: string | undefined): OwnedLocalProject => {
    if (!machine.canWrite) throw new Error("The disk is full")
    const cloud = projectId === null ? null : { projectId, owner }
    machine.projects = [{ ...stored, cloud: cloud as never }]
    return ownedLocalProject(machine.projects[0]!, machine.owner)
  }
  const list = async () => machine.projects.map((each) => ownedLocalProject(each, machine.owner))
  const localCode = {
    owner: async () => machine.owner,
    localProjects: {
      list,
      setCloud: async (_: string, cloudId: string, owner: string | undefined) =>
        back(cloudId, owner),
      retireCloud: async () => void back(null, undefined)
    },
    projectLinks: {
      inspectRoot: async () => ({ eligible: true, root: machine.root }),
      // Finds a link only once a project exists, so a folder without one looks new until link has
      // run.
      savedLink: async (directoryPath: string) =>
        machine.projects.length > 0
          ? { projectId: "p1", projectName: "Tools", directoryPath }
          : undefined,
      link: async ({ projectId }: { projectId: string }) => {
        const { id, name } = back(projectId, machine.owner)
        return { link: { projectId: id, projectName: name, directoryPath: "/work" } }
      }
    }
  } as unknown as LocalCode
  return Object.assign(machine, { localCode, list })
}

type Machine = ReturnType<typeof aMachine>
type Cloud = ReturnType<typeof aCloud>

/** As a page asks that has read the project before. */
const ensure = async ({ procedures }: Cloud, { localCode, list }: Machine) => {
  // Read once, before the first ask. Later asks still pass this old copy without a cloud project,
  // so a repeated ask can't rely on the copy to know what has been made since.
  const [project] = await list()
  return () => ensureCloudProject(procedures, request, localCode, project!)
}

it("makes one cloud project, however often it is asked for", async () => {
  const [cloud, machine] = [aCloud(), aMachine()]
  const ask = await ensure(cloud, machine)
  // Both asks start before either has finished, so they must share one creation.
  expect(await Promise.all([ask(), ask()])).toEqual(["cloud-0", "cloud-0"])
  expect(await ask()).toBe("cloud-0")
  expect(cloud.projects).toHaveLength(1)
})

it("finds the cloud project whose answer was lost, and takes no other one for it", async () => {
  // Looks just like the one that is wanted, and was there before.
  const [cloud, machine] = [aCloud([aCloudProject("older", { name: "Tools" })]), aMachine()]
  const ask = await ensure(cloud, machine)
  cloud.isLosingAnswers = true
  await expect(ask()).rejects.toMatchObject({ code: "SERVICE_UNAVAILABLE" })
  // The cloud project is found now, but recording it fails. It must stay findable for the third
  // try.
  machine.canWrite = false
  await expect(ask()).rejects.toThrow("The disk is full")
  machine.canWrite = true
  // The cloud still loses answers here, so a second create would have failed. Getting cloud-1
  // means that the existing project was taken, and not "older", which was there before the first
  // try.
  expect(await ask()).toBe("cloud-1")
  expect(cloud.projects).toHaveLength(2)
})

it("makes no second cloud project when the app ended before the answer", async () => {
  const [cloud, machine] = [aCloud([aCloudProject("older", { name: "Tools" })]), aMachine()]
  // Plays the settings on disk, and outlives each start.
  const stored = new Map<string, unknown>()
  const start = () =>
    unansweredProjects.keepIn({
      getSetting: (key) => stored.get(key),
      // The clone keeps later changes in memory from reaching the stored value, as with a real
      // disk. The has call only turns the result into true.
      setSetting: (key, value) => stored.set(key, structuredClone(value)).has(key)
    })
  start()
  const ask = await ensure(cloud, machine)
  cloud.isLosingAnswers = true
  await expect(ask()).rejects.toMatchObject({ code: "SERVICE_UNAVAILABLE" })
  // Stands for a restart: the notes of unanswered projects are attached to the same settings
  // again.
  start()
  expect(await ask()).toBe("cloud-1")
  expect(cloud.projects).toHaveLength(2)
})

it("takes back a cloud project that can't be recorded here, or says that it stays", async () => {
  const [cloud, machine] = [aCloud(), aMachine()]
  const ask = await ensure(cloud, machine)
  machine.canWrite = false
  await expect(ask()).rejects.toThrow("The disk is full")
  // The failed write is what the caller hears about, while the cloud project has been deleted
  // again.
  expect(cloud.projects).toEqual([])
  cloud.canDelete = false
  // Now the delete fails too, so one cloud project is left over. The text is matched as a part of
  // the longer message.
  await expect(ask()).rejects.toThrow("The project may need manual cleanup.")

  machine.canWrite = true
  // The leftover is adopted, and no second project is made beside it.
  expect(await ask()).toBe(cloud.projects[0]!.id)
  expect(cloud.projects).toHaveLength(1)
})

it.each([
  {
    when: "the cloud project is another account's",
    change: (machine: Machine) =>
      void (machine.projects[0]!.cloud = { projectId: "c", owner: "ben" } as never),
    message: "This project's cloud project belongs to another account."
  },
  {
    when: "nobody knows who is signed in",
    change: (machine: Machine) => void (machine.owner = null as never),
    message: "Could not tell which account is signed in. Try again."
  },
  {
    when: "the folder is only a part of a checkout",
    change: (machine: Machine) => void (machine.root = { ...root, directoryPath: "/" }),
    message: "The project folder is not an eligible project root."
  }
])("makes nothing in the cloud when $when", async ({ change, message }) => {
  const [cloud, machine] = [aCloud(), aMachine()]
  change(machine)
  // The change comes first, because ensure copies the project when it is called; a later change of
  // its link would not be in the copy.
  await expect((await ensure(cloud, machine))()).rejects.toThrow(message)
  expect(cloud.projects).toEqual([])
})

it("gives a chosen folder a cloud project, and a second time the same", async () => {
  const [cloud, machine] = [aCloud(), aMachine({ hasProject: false })]
  const create = () =>
    createCloudProjectForFolder(cloud.procedures, request, machine.localCode, {
      rootPath: "/work",
      projectName: "Tools"
    })
  const link = { projectId: "p1", projectName: "Tools", directoryPath: "/work" }
  // The first call starts without a project and writes p1 through link. The second must come to
  // the same answer from what is saved.
  expect(await create()).toEqual({ link, cloudProjectId: "cloud-0" })
  expect(await create()).toEqual({ link, cloudProjectId: "cloud-0" })
  expect(cloud.projects).toHaveLength(1)
})

const tools = "https://github.com/Ann/tools"
// In the third case the blank default branch gives way to "side ", which is trimmed to "side", and
// the address loses its .git ending.
it.each([
  { git: undefined, repositories: [] },
  { git: { defaultBranch: "main" }, repositories: [] },
  {
    git: { githubRepoUrl: `${tools}.git`, defaultBranch: " ", currentBranch: "side " },
    repositories: [{ repoUrl: tools, defaultBranch: "side" }]
  },
  {
    git: { githubRepoUrl: "https://git.example.com/a/b", defaultBranch: "main" },
    refusal: "The selected directory remote is not supported."
  },
  {
    git: { githubRepoUrl: tools },
    refusal: "The selected repository has no branch to use."
  }
])("takes along the repository of $git", ({ git, repositories, refusal }) => {
  const read = () => cloudRepositoriesForCreate({ git })
  if (refusal) expect(read).toThrow(refusal)
  else expect(read()).toEqual(repositories)
})

it("recommends the projects that have the folder's repository", () => {
  const repositories = [aRepository({ repoUrl: tools, defaultBranch: "main" })]
  const projects = [
    aCloudProject("b"),
    aCloudProject("a"),
    aCloudProject("z", { repositories }),
    aCloudProject("taken", { repositories }),
    aCloudProject("read only", { isReadOnly: true }),
    aCloudProject("default", { isDefault: true })
  ]
  // The folder's remote is in SSH form with a small "ann", the project's in HTTPS form with "Ann";
  // they must still match.
  const candidates = localProjectCandidates({
    projects,
    githubRepoUrl: "git@github.com:ann/tools.git",
    backingIds: new Set(["taken"])
  })
  // A match comes first although "z" sorts last, and the others follow by name. Projects that are
  // taken, read-only or the default are left out.
  expect(candidates.map(({ name, recommended }) => [name, recommended])).toEqual([
    ["z", true],
    ["a", false],
    ["b", false]
  ])
})

const { signal } = new AbortController()
const backed = (id: string, projectId: string, owner?: string): OwnedLocalProject => ({
  id,
  name: id,
  rootPaths: [`/${id}`],
  cloud: { state: "backed", projectId, owner }
})

/** "local id: cloud id" for projects of this machine. */
const describe = (projects: readonly Project[]): readonly string[] =>
  projects.map((project) =>
    project.kind === "local" ? `${project.id}: ${project.cloudProject?.id ?? null}` : project.id
  )

it("shows projects that belong together as one, and notes what has changed in the cloud", async () => {
  let projects = [
    backed("a", "cloud-a", "ann"),
    backed("b", "cloud-b"),
    backed("gone", "cloud-gone", "ann"),
    backed("hidden", "cloud-hidden"),
    backed("unknown", "cloud-unknown", "ann")
  ]
  const localProjects = {
    list: async () => projects,
    retireCloud: async (cloudId: string) => {
      // Builds a new list without the link, so the next call of list sees the change.
      projects = projects.map((project) =>
        project.cloud?.state === "backed" && project.cloud.projectId === cloudId
          ? { id: project.id, name: project.name, rootPaths: project.rootPaths }
          : project
      )
    },
    setCloud: async (id: string, cloudId: string, owner: string | undefined) => {
      projects = projects.map((project) =>
        project.id === id ? backed(id, cloudId, owner) : project
      )
      return projects[0]!
    }
  }
  const page = { items: [aCloudProject("cloud-a"), aCloudProject("other")], nextCursor: "2" }
  const load = async (id: string): Promise<Project> => {
    if (id === "cloud-b") return aCloudProject(id)
    // A proxy has other reasons to find nothing.
    const isCloud = id !== "cloud-unknown"
    // Only an error with refusal details comes from the cloud itself. Without them, a missing
    // project proves nothing, and its link must stay.
    throw new TRPCError({ code: "NOT_FOUND", ...(isCloud && { cause: new RefusalDetails({}) }) })
  }
  const list = (isFirstPage: boolean) =>
    listWithLocalProjects(
      { status: "fulfilled", value: page },
      { projects, localProjects, owner: "ann" },
      isFirstPage,
      load,
      signal
    )
  const first = await list(true)
  expect(describe(first.items)).toEqual([
    "a: cloud-a",
    "b: cloud-b",
    "gone: null",
    "hidden: null",
    "unknown: null",
    "other"
  ])
  // Projects of this machine belong to the first page only. "cloud-a" is left out here too, since
  // the first page already shows it under "a".
  expect(describe((await list(false)).items)).toEqual(["other"])
  // Only "gone" loses its link: the cloud itself refused it, and it is known to be ann's. An
  // undefined owner counts as absent in toEqual, so "hidden" matches.
  expect(projects.map(({ cloud }) => cloud)).toEqual([
    { state: "backed", projectId: "cloud-a", owner: "ann" },
    // Reached, and so the account's from now on.
    { state: "backed", projectId: "cloud-b", owner: "ann" },
    undefined,
    // Perhaps another account's: it stays.
    { state: "backed", projectId: "cloud-hidden" },
    { state: "backed", projectId: "cloud-unknown", owner: "ann" }
  ])
})

it.each([
  { isFirstPage: true, count: 1, items: ["a: null"] },
  { isFirstPage: true, count: 0 },
  { isFirstPage: false, count: 1 }
])(
  "without the cloud lists $items ($isFirstPage, $count)",
  async ({ isFirstPage, count, items }) => {
    const projects = [backed("a", "cloud-a", "ann")].slice(0, count)
    // Has no methods, as a listing without the cloud has nothing to record.
    const local = { projects, owner: "ann", localProjects: {} as LocalCode["localProjects"] }
    const cloud = { status: "rejected" as const, reason: unavailable() }
    const listing = listWithLocalProjects(cloud, local, isFirstPage, () => Promise.reject(), signal)
    // Local projects can stand in for the cloud only on the first page, and only if there are
    // some. Otherwise the cloud's error must come through, or a failure would look like an empty
    // list.
    if (items) expect(describe((await listing).items)).toEqual(items)
    else await expect(listing).rejects.toMatchObject({ code: "SERVICE_UNAVAILABLE" })
  }
)

it("offers the cloud's hosts for a folder that can go there, while the cloud answers", async () => {
  const machine = aMachine()
  const [project] = await machine.list()
  const hosts = [{ kind: "cloud-sandbox", supportsAgents: true }]
  const listHosts = (ask: () => Promise<{ currentHostKind: string; hosts: typeof hosts }>) =>
    localOnlyProjectHosts(machine.localCode, project!, ask, signal)
  const answer = async () => ({ currentHostKind: "cloud-sandbox", hosts })
  const localOnly = { currentHostKind: "local", hosts: [] }
  // The cloud names its own host as the current one, but the project is still on this machine, so
  // "local" must replace it.
  expect(await listHosts(answer)).toEqual({ currentHostKind: "local", hosts })
  expect(await listHosts(() => Promise.reject(unavailable()))).toEqual(localOnly)
  machine.root = { ...root, directoryPath: "/" }
  // The cloud answers again, so it is the folder alone that rules its hosts out.
  expect(await listHosts(answer)).toEqual(localOnly)
})
