/*
 * Checks how a new session's place is offered, matched to a project and linked, and which text a
 * refusal gets. The placement, matching and refusal tests feed plain data to one function each.
 * The flow tests drive a SessionPlacementFlow whose options are all stubs, and compare the log of
 * callbacks with the state it is left in. The projects built at the top are shared by these tests
 * and are not changed by them.
 */
import { TRPCClientError } from "@trpc/client"
import { describe, expect, it } from "vitest"
import type { CloudProject, LocalProject, Project } from "#shared/service/code/projects.ts"
import {
  CREATE_SESSION_ERROR_TRANSLATION_KEYS,
  getCreateSessionErrorTranslationKey
} from "./getCreateSessionErrorTranslationKey.ts"
import {
  DESKTOP_LOCAL_ONLY_PLACEMENTS,
  DESKTOP_PLACEMENTS,
  DESKTOP_PROJECTLESS_PLACEMENTS,
  desktopPlacements,
  type Placement
} from "./placements.ts"
import { resolveFolderMatch } from "./resolveFolderMatch.ts"
import { SessionPlacementFlow, type PlacementFlowOptions } from "./SessionPlacementFlow.ts"

const shopUrl = "https://github.com/tidewater/shop"
const repository = (repoUrl: string) => ({
  repoUrl,
  provider: "github" as const,
  repoId: repoUrl,
  repoOwner: "tidewater",
  repoName: "shop",
  defaultBranch: "main"
})
/**
 * The extra fields are spread last, so a test can override a default, as isDefault: true does for
 * the sessions without a project.
 */
const cloud = (id: string, urls: readonly string[] = [], fields = {}): CloudProject => ({
  kind: "cloud",
  id,
  name: id,
  repositories: urls.map(repository),
  isDefault: false,
  isReadOnly: false,
  ...fields
})
/**
 * With cloudProjectId null this project exists only on this machine, so the cloud is offered for
 * it only when a cloud host is listed.
 */
const local: LocalProject = {
  kind: "local",
  id: "local",
  name: "Notes",
  rootPaths: ["/notes"],
  cloudProjectId: null,
  cloudProject: null
}
const inCloud: Placement = { hostKind: "cloud-sandbox", worktree: false }
const here: Placement = { hostKind: "local", worktree: false }

// An empty host list does not narrow the choice for the default project, while a list with only
// "local" filters it down to one place. For an ordinary folder, the presence of "cloud-sandbox"
// decides between two places and three.
it.each<{ of: string; project?: Project; hosts: string[]; offered: readonly Placement[] }>([
  { of: "no project", hosts: [], offered: DESKTOP_PLACEMENTS },
  {
    of: "sessions without one",
    project: cloud("d", [], { isDefault: true }),
    hosts: [],
    offered: DESKTOP_PROJECTLESS_PLACEMENTS
  },
  {
    of: "sessions without one, here alone",
    project: cloud("d", [], { isDefault: true }),
    hosts: ["local"],
    offered: [here]
  },
  { of: "a folder", project: local, hosts: ["local"], offered: DESKTOP_LOCAL_ONLY_PLACEMENTS },
  {
    of: "a folder that the cloud could take",
    project: local,
    hosts: ["local", "cloud-sandbox"],
    offered: DESKTOP_PLACEMENTS
  }
])("offers the places of $of", ({ project, hosts, offered }) => {
  // The filtered case returns a new array, so the places are compared by content and order, not by
  // identity.
  expect(
    desktopPlacements(
      project,
      hosts.map((kind) => ({ kind }))
    )
  ).toEqual(offered)
})

/**
 * A saved link gives back the whole project, but a match through the picker carries only id and
 * name. Comparing the id alone lets one helper serve both.
 */
const target = ({ id }: Project, needsLink = true) => ({
  status: "target",
  target: { project: expect.objectContaining({ id }), needsLink }
})
/**
 * A function, so that the rejected promise comes into being only when the code under test asks for
 * the projects.
 */
const fail = () => Promise.reject(new Error("Away"))

describe("the project of a folder", () => {
  const few = cloud("z few", [shopUrl])
  // It comes before "z few" both by name and in the list below, so only its three repositories
  // against one can make it lose.
  const many = cloud("a many", [shopUrl, `${shopUrl}-2`, `${shopUrl}-3`])
  const other = cloud("other", ["https://github.com/tidewater/till"])
  const root = { directoryPath: "/shop", directoryName: "shop", git: { githubRepoUrl: shopUrl } }
  const projects = [many, few, other, local]
  const savedLink = {
    projectId: "local",
    projectName: "Notes",
    directoryPath: "/shop",
    canMove: true
  }

  // In the saved link row the selected project would fit the folder's repository too, yet "local"
  // is expected: a link that exists goes before anything derived, and needs no new one. Rows
  // without a folder of their own use the shop's root.
  it.each([
    { is: "the selected one if that fits", selected: many, found: target(many) },
    { is: "else the one with the fewest repositories", selected: other, found: target(few) },
    { is: "the one that has it", selected: many, savedLink, found: target(local, false) },
    {
      is: "none without a repository",
      selected: many,
      folder: { directoryPath: "/plain", directoryName: "plain" },
      found: { status: "no-matching-project" }
    }
  ])("is $is", async ({ selected, found, folder = root, ...saved }) => {
    expect(
      await resolveFolderMatch({ root: folder, ...saved }, selected, async () => projects)
    ).toEqual(found)
  })

  // A failed read must stay distinct from "no-matching-project", which would claim that the
  // projects had been looked through.
  it("is unknown when the projects can't be read", async () => {
    expect(await resolveFolderMatch({ root }, many, fail)).toEqual({ status: "unknown" })
  })
})

describe("a place that needs a link", () => {
  const folder = {
    eligible: true,
    root: { directoryPath: "/notes", directoryName: "notes" }
  }
  // Each call gets its own log and flow. The callbacks write to one array, so a test can check
  // their order as well as their arguments, and an empty array proves that none of the logged ones
  // ran.
  function start(given: Partial<PlacementFlowOptions> = {}) {
    const told: unknown[] = []
    const options: PlacementFlowOptions = {
      project: local,
      onCloudProjectLinked: (...linked) => void told.push(["cloud", ...linked]),
      onDerivedProject: (...linked) => void told.push(["folder", ...linked]),
      chooseFolder: async () => "/notes",
      resolveRoot: async () => folder,
      matchFolder: async () => ({ status: "no-matching-project" }),
      link: async () => ({ projectId: "linked", projectName: "Shop", directoryPath: "/notes" }),
      // "cloud side" resolves to "local", the selected project's own id. The flow then clears its
      // state by itself after telling, without waiting for setOptions to bring another project.
      findProject: async (id) => ({ id: id === "cloud side" ? "local" : id }),
      readHosts: async () => {},
      keepPlacement: (...kept) => void told.push(["kept", ...kept]),
      tellUnavailable: () => void told.push("unavailable"),
      tellLinkError: () => void told.push("link error"),
      ...given
    }
    return { told, options, flow: new SessionPlacementFlow(options) }
  }
  const atRest = { pendingPlacement: null, linkFolder: null }

  it("asks for the cloud's project, and goes on in it", async () => {
    // The hosts can't be read here, and the switch must go through all the same: that failure is
    // swallowed, unlike one of findProject.
    const { flow, told } = start({ readHosts: () => Promise.reject(new Error("Away")) })
    await flow.startCloudLink(inCloud, local, "/notes")
    expect(flow.getState()).toMatchObject({
      pendingPlacement: inCloud,
      linkFolder: { purpose: "cloud", projectName: "Notes" }
    })
    await flow.completeCloudLink("cloud side")
    // There is no "kept" entry, because only the path that ends in a folder stores the placement
    // before it switches.
    expect(told).toEqual([["cloud", "local", inCloud]])
    expect(flow.getState()).toEqual(atRest)
  })

  it.each([
    { when: "there is no folder", rootPath: undefined, resolved: folder },
    { when: "the folder is gone", rootPath: "/notes", resolved: { eligible: false } }
  ])("says so when $when", async ({ rootPath, resolved }) => {
    const { flow, told } = start({ resolveRoot: async () => resolved })
    // Without a path the flow reports at once and never leaves its rest state. With one it becomes
    // pending first, and has to cancel when the root turns out not to be eligible.
    await flow.startCloudLink(inCloud, local, rootPath)
    expect(told).toEqual(["unavailable"])
    expect(flow.getState()).toEqual(atRest)
  })

  it("does nothing for a project that the user has left meanwhile", async () => {
    const { promise, resolve } = Promise.withResolvers<void>()
    const { flow, told, options } = start({ readHosts: () => promise })
    await flow.startCloudLink(inCloud, local, "/notes")
    // Not awaited, so that the project can change while the switch is still under way. The new
    // project id makes setOptions raise the generation, and the old switch returns at its next
    // check without telling anybody.
    const linking = flow.completeCloudLink("cloud side")
    flow.setOptions({ ...options, project: cloud("another") })
    const next = flow.startCloudLink(inCloud, cloud("another"), "/notes")
    resolve()
    // Both have to finish before the checks, or a late callback of the first would go unnoticed.
    await Promise.all([linking, next])
    expect(told).toEqual([])
    // The pending placement belongs to the second start. The abandoned switch must not clear it on
    // its way out.
    expect(flow.getState().pendingPlacement).toEqual(inCloud)
  })

  it("links a folder at once that fits the project, and asks about any other", async () => {
    const shop = cloud("shop")
    const { flow, told } = start({
      project: shop,
      matchFolder: async () => ({ status: "target", target: { project: shop, needsLink: true } })
    })
    await flow.startFolderLink(here, shop)
    // The placement is kept under the new id "linked" before the switch is told, and the order of
    // the entries holds the flow to that.
    expect(told).toEqual([
      ["kept", "linked", here],
      ["folder", "linked", here]
    ])

    // The default matchFolder finds no project, so nothing is linked and the flow stops to ask.
    // For this purpose projectName is the directory's name, "notes", and not that of the project.
    const { flow: asking } = start({ project: shop })
    await asking.startFolderLink(here, shop)
    expect(asking.getState().linkFolder).toMatchObject({ purpose: "folder", projectName: "notes" })
  })
})

/**
 * Builds the error as the tRPC client would from a server's answer. The cases vary only data,
 * which holds the string code and the reasons; the numeric code stays the same.
 */
const refusedWith = (data: object): unknown =>
  TRPCClientError.from({ error: { code: -32_000, message: "No", data } } as never)

// "a new one" has no text of its own and no rate limit code beside it, so it ends at the default.
// A bare TOO_MANY_REQUESTS means the request rate, and only the kind "user_concurrent_limit" turns
// it into the other text.
it.each([
  { key: "attachment_blocked", data: { code: "BAD_REQUEST", reason: "attachment_blocked" } },
  {
    key: "repository_not_found",
    data: { reason: "repository_selection_invalid", problem: "repository_not_found" }
  },
  { key: "other", data: { reason: "repository_selection_invalid", problem: "a new one" } },
  { key: "request_rate", data: { code: "TOO_MANY_REQUESTS" } },
  {
    key: "concurrent_sessions",
    data: { code: "TOO_MANY_REQUESTS", rateLimit: { reason: { kind: "user_concurrent_limit" } } }
  }
])("names a refused session $key", ({ key, data }) => {
  expect(
    getCreateSessionErrorTranslationKey(refusedWith(data), CREATE_SESSION_ERROR_TRANSLATION_KEYS)
  ).toBe(key)
})
