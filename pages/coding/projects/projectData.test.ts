/*
 * Checks how projects are kept and changed on the page: edits of the cached list, merging of cloud
 * fields, draft validation, composed mutation handlers and the stored set of folded projects. The
 * list tests fill a real QueryClient through `cacheWith`, edit it and compare the string that
 * `listed` gives back, so page borders, order and names are checked at once. State lives in
 * clients and storages that are made inside each test, so the tests can run in any order.
 */
import { QueryClient } from "@tanstack/react-query"
import { expect, it } from "vitest"
import type { CloudProject, LocalProject, Project } from "#shared/service/code/projects.ts"
import { codeTrpcKeys } from "../../service/code-procedures/index.ts"
import {
  COMPOSED_MUTATION_CONTEXT_KEY,
  composeMutationHandlers,
  mergeMutationContexts
} from "./composeMutationHandlers.ts"
import {
  addProjectToCache,
  findProjectInCache,
  isProjectListRead,
  projectListKey,
  removeProjectFromCache,
  replaceProjectInCache,
  setProjectInCache,
  updateProjectInCache,
  type ProjectList
} from "./projectCache.ts"
import { validateDraft } from "./projectDraft.ts"
import { mergeTouchedCloudFields } from "./projectRecords.ts"
import {
  CLOSED_SIDEBAR_PROJECT_IDS_STORAGE_KEY,
  isProjectSidebarOpen,
  readClosedSidebarProjectIds,
  toggleStoredProjectSidebarOpenState
} from "./sidebarProjects.ts"

/**
 * No instructions unless a test gives them. The fields are spread last, so they win over the
 * defaults.
 */
const cloud = (fields: Partial<CloudProject> = {}): CloudProject => ({
  kind: "cloud",
  id: "c",
  name: "Shop",
  repositories: [],
  isDefault: false,
  isReadOnly: false,
  ...fields
})
/**
 * The name equals the id, which `listed` relies on to tell changed projects from unchanged ones.
 * Without a `cloudProject` it counts as known to this machine only.
 */
const local = (id: string, fields: Partial<LocalProject> = {}): LocalProject => ({
  kind: "local",
  id,
  name: id,
  rootPaths: [`/${id}`],
  cloudProjectId: null,
  cloudProject: null,
  ...fields
})

/** Pages of ids, such as "a b|c". */
function cacheWith(pages: string): QueryClient {
  const queryClient = new QueryClient()
  // For "a b|c" the cursors are "1" and null, and the page params null and "1": each page is asked
  // for with the cursor of the one before. Only the list is filled, so no project has an entry of
  // its own.
  const list: ProjectList = {
    pages: pages.split("|").map((ids, index, all) => ({
      items: ids.split(" ").map((id) => local(id)),
      nextCursor: index < all.length - 1 ? `${index + 1}` : null
    })),
    pageParams: pages.split("|").map((_, index) => (index === 0 ? null : `${index}`))
  }
  queryClient.setQueryData(projectListKey, list)
  return queryClient
}
/**
 * Shows the id while the name still equals it, otherwise the name: a project "c" renamed to "new"
 * reads "new". An empty page leaves nothing between its bars.
 */
const listed = (queryClient: QueryClient): string | undefined =>
  queryClient
    .getQueryData<ProjectList>(projectListKey)
    ?.pages.map(({ items }) => items.map(({ id, name }) => (id === name ? id : name)).join(" "))
    .join("|")

/**
 * Has to pass undefined through, because `updateProjectInCache` first calls it with the project's
 * own entry, which `cacheWith` does not make.
 */
const renamed = (project: Project | undefined): Project | undefined =>
  project && { ...project, name: "new" }

it.each<{ edit: string; change: (queryClient: QueryClient) => void; after: string }>([
  { edit: "adds a new one", change: (c) => addProjectToCache(c, local("x")), after: "x a b|c d|e" },
  {
    edit: "adds a known one",
    // "e" moves from the last page to the front of the first. Its old page stays, empty, hence the
    // bar at the end: dropping it would put pages and page params out of step.
    change: (c) => addProjectToCache(c, local("e")),
    after: "e a b|c d|"
  },
  {
    edit: "changes one",
    change: (c) => updateProjectInCache(c, "c", renamed),
    after: "a b|new d|e"
  },
  {
    edit: "keeps one whose update gives nothing",
    change: (c) => updateProjectInCache(c, "c", () => undefined),
    after: "a b|c d|e"
  },
  {
    edit: "writes a fresh copy",
    change: (c) => setProjectInCache(c, local("d", { name: "new" })),
    after: "a b|c new|e"
  },
  {
    edit: "puts the service's project where the page's own stood",
    // "a" is listed already when it takes the place of "d", so its old place on the first page has
    // to go, or it would stand there twice.
    change: (c) => replaceProjectInCache(c, "d", local("a", { name: "new" })),
    after: "b|c new|e"
  },
  {
    edit: "replaces none that is not listed",
    change: (c) => replaceProjectInCache(c, "gone", local("x")),
    after: "a b|c d|e"
  },
  { edit: "removes one", change: (c) => removeProjectFromCache(c, "a"), after: "b|c d|e" }
])("$edit", ({ change, after }) => {
  const queryClient = cacheWith("a b|c d|e")
  change(queryClient)
  expect(listed(queryClient)).toBe(after)
})

it("never takes the first project that was added for the whole list", () => {
  const queryClient = new QueryClient()
  const isRead = () => isProjectListRead(queryClient.getQueryState(projectListKey)!.dataUpdatedAt)
  addProjectToCache(queryClient, local("a"))
  // The second one goes through the ordinary edit of an existing list, which must keep the update
  // time of 0. A fresh time would make two added projects pass for the whole list.
  addProjectToCache(queryClient, local("b"))
  expect(listed(queryClient)).toBe("b a")
  expect(queryClient.getQueryState(projectListKey)).toMatchObject({ isInvalidated: true })
  expect(isRead()).toBe(false)
  // Written without `updatedAt`, the data gets the current time, as after a real read.
  queryClient.setQueryData(projectListKey, cacheWith("a b|c").getQueryData(projectListKey))
  expect(isRead()).toBe(true)
})

it("finds a project by its own entry first", () => {
  const queryClient = cacheWith("a|b")
  // Nothing but the list knows "b" here, so this is the fallback. The client is accepted wrapped
  // in an object as well as bare.
  expect(findProjectInCache({ queryClient }, "b")?.name).toBe("b")
  const own = local("b", { name: "own" })
  queryClient.setQueryData(codeTrpcKeys.projects.byId.queryKey({ id: "b" }), own)
  expect(findProjectInCache(queryClient, "b")).toBe(own)
  expect(findProjectInCache(queryClient, "c")).toBeUndefined()
})

it("takes from another copy only what a change was about", () => {
  const current = local("a", { cloudProject: cloud({ name: "Now", instructions: "old" }) })
  const answer = local("a", { cloudProject: cloud({ name: "Then", instructions: "new" }) })
  const merge = (source: Project) =>
    mergeTouchedCloudFields(current, source, { instructions: "new" })
  // The name stays "Now" although the answer says "Then", since the change was only about the
  // instructions.
  expect(merge(answer)).toEqual({
    ...current,
    cloudProject: cloud({ name: "Now", instructions: "new" })
  })
  // When one side has no cloud record there is nothing to merge: without one in the source the
  // current project comes back as the same object, without one in the current project the source
  // does.
  expect(merge(local("a"))).toBe(current)
  expect(mergeTouchedCloudFields(local("a"), answer, {})).toBe(answer)
})

// The first draft breaks two rules and must be told about the name. The lengths are one above the
// limits of 100 and 20,000.
it.each([
  { name: " ", instructions: "x".repeat(20_001), reason: "missing_name" },
  { name: "x".repeat(101), reason: "project_name_too_long" },
  { name: "Shop", instructions: "x".repeat(20_001), reason: "project_instructions_too_long" },
  { name: "Shop", reason: null }
])("finds what is wrong with a draft: $reason", ({ reason, ...draft }) => {
  const validation = { isValid: reason === null, reason }
  expect(validateDraft({ ...draft, repositories: [] })).toEqual(validation)
})

it("gives each side of a mutation its own context", async () => {
  const heard: string[] = []
  const side = (name: string) => ({
    onMutate: () => ({ [name]: 1 }),
    onError: (_error: unknown, _variables: unknown, own: object | undefined) =>
      void heard.push(`${name} ${JSON.stringify(own)}`)
  })
  const handlers = composeMutationHandlers(side("wrapper"), side("caller"))
  const context = { client: new QueryClient(), meta: undefined }
  const composed = await handlers.onMutate!(undefined, context)
  await handlers.onError!(new Error("No"), undefined, composed, context)
  expect(heard).toEqual(['wrapper {"wrapper":1}', 'caller {"caller":1}'])
  // Spreading copies own enumerable keys only, so the marker that keeps the two contexts apart
  // must not be among those.
  const copy = { ...composed }
  expect(copy).toEqual({ caller: 1, wrapper: 1 })
  expect(COMPOSED_MUTATION_CONTEXT_KEY in copy).toBe(false)
})

it("refuses contexts that share a key", () => {
  const key = Symbol("shared")
  // A symbol key collides like any other, but only when it is enumerable on both sides.
  const hidden = Object.defineProperty({}, key, { value: 1, enumerable: false })
  expect(() => mergeMutationContexts({ [key]: 1 }, { [key]: 2 })).toThrow(
    'composeMutationHandlers context collision on "Symbol(shared)". Rename the caller onMutate context key or the wrapper context key.'
  )
  expect(() => mergeMutationContexts(hidden, { [key]: 2 })).not.toThrow()
})

it("keeps which projects are folded, the newest 200 of them", () => {
  const storage = aStorage()
  const toggle = (id: string) => toggleStoredProjectSidebarOpenState(storage, id)
  const isOpen = (id: string) => isProjectSidebarOpen(readClosedSidebarProjectIds(storage), id)
  // These are 201 ids, one more than are kept, so "p0" drops out and counts as open again.
  for (let index = 0; index <= 200; index++) expect(toggle(`p${index}`)).toBe(true)
  expect(["p0", "p1", "p200"].map(isOpen)).toEqual([true, false, false])
  toggle("p1")
  expect(isOpen("p1")).toBe(true)
  // Broken JSON, an object and a list without strings: "p2" was folded until now, and each of them
  // reads as nothing folded instead of throwing.
  for (const damaged of ["{", '{"p2":1}', "[2]"]) {
    storage.setItem(CLOSED_SIDEBAR_PROJECT_IDS_STORAGE_KEY, damaged)
    expect(isOpen("p2")).toBe(true)
  }
})

function aStorage(): Pick<Storage, "getItem" | "setItem" | "removeItem"> {
  const items = new Map<string, string>()
  return {
    // Null for a missing key, as the browser's storage gives it.
    getItem: (key) => items.get(key) ?? null,
    setItem: (key, value) => void items.set(key, value),
    removeItem: (key) => void items.delete(key)
  }
}
