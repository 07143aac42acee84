/*
 * Checks the rules behind the repository picker without drawing anything: where it opens, what a
 * toggle does to the selection, which remedy a listing asks for, which projects a folder can join,
 * and how a pending connection is marked. The first test runs a context through the functions in
 * the order that a dialog needs: context to entry, entry to opening state, and state back to the
 * entry by `isEntryTarget`. The others call one function each with small made-up records.
 */
import { expect, it } from "vitest"
import type { CloudProject } from "#shared/service/code/projects.ts"
import { keepInMemory } from "../../../service/kept/index.ts"
import {
  GIT_PROVIDER_CONNECT_PENDING_STORAGE_KEYS,
  markGitProviderConnectPending
} from "./connection/connectMarks.ts"
import { aRepository, aScope } from "./examples/gitProviderAnswers.ts"
import { getListingRemedy } from "./listing/getListingRemedy.ts"
import { toggleRepository } from "./listing/repositorySelection.ts"
import { pickerCandidates } from "./picker/pickerCandidates.ts"
import {
  createRepositorySelectionState,
  getRepositoryPickerState,
  getRepositorySelectionEntry,
  isEntryTarget,
  type RepositoryPickerContext
} from "./picker/repositoryPicker.ts"

const hinted = aScope("tidewater")
const picked = aScope("noralindqvist")
/**
 * The base of most cases below: a case spreads it and replaces only the field that it is about.
 */
const bound = {
  binding: "bound",
  provider: "github",
  connection: "connected",
  scopeHint: { status: "resolved", scope: hinted }
} satisfies RepositoryPickerContext

// `opens` holds the load state, the kind of the entry and a part of the opening state. The two
// load states are independent of the kind: while the owner is sought the entry is already
// `scope_required`, and only "loading" keeps the picker from asking.
it.each([
  {
    when: "nobody knows at which provider",
    context: { binding: "unbound" } as const,
    opens: ["ready", "provider_required", { phase: "choose_provider" }]
  },
  {
    when: "the connection is being read",
    context: { ...bound, connection: "resolving" } as const,
    opens: ["loading", "resolving"]
  },
  {
    when: "nobody is connected",
    context: { ...bound, connection: "disconnected" } as const,
    opens: ["ready", "connect_required", { phase: "connect", canReturnToProviders: false }]
  },
  {
    when: "the owner is still sought",
    context: { ...bound, scopeHint: { status: "resolving" } } as const,
    opens: ["loading", "scope_required", { phase: "choose_scope" }]
  },
  {
    when: "the owner is known",
    context: bound,
    opens: ["ready", "scope_known", { target: { scope: hinted, canReturnToScopes: false } }]
  },
  {
    when: "another owner was chosen before",
    context: bound,
    pickedScope: picked,
    opens: ["ready", "scope_known", { target: { scope: picked, canReturnToScopes: true } }]
  },
  {
    when: "the provider has no owners to choose from",
    context: { ...bound, provider: "gitlab", scopeHint: { status: "none" } } as const,
    pickedScope: picked,
    opens: ["ready", "scope_required", { target: { kind: "unscoped", provider: "gitlab" } }]
  }
])("opens where $when", ({ context, pickedScope = null, opens: [load, kind, state] }) => {
  // False goes in for `canReturnToScopes`, so the true that is expected after an earlier choice
  // can only come from the branch for `pickedScope`. In the GitLab case the same picked scope is
  // passed over, because its provider is another one.
  const entry = getRepositorySelectionEntry(context, { pickedScope, canReturnToScopes: false })
  expect([getRepositoryPickerState(context), entry.kind]).toEqual([load, kind])
  // `createRepositorySelectionState` doesn't accept a resolving entry, so this ends the case and
  // narrows the type for the call below.
  if (entry.kind === "resolving") return
  const opened = createRepositorySelectionState(entry)
  // Only the named fields are compared, so a case lists just what sets it apart.
  expect(opened).toMatchObject(state as object)
  if (opened.phase === "choose_repositories") {
    // A list that was opened straight from an entry must be recognized as the list of that entry,
    // scoped or not.
    expect(isEntryTarget(entry, opened.target)).toBe(true)
  }
})

it("takes out what no search shows any more, and takes in only what belongs to its provider", () => {
  const shop = aRepository("tidewater/shop")
  const selected = toggleRepository([], shop.fullName, [shop])
  expect(selected).toMatchObject([{ repoUrl: "https://github.com/tidewater/shop" }])
  // The listing is empty here: an entry must be removable by its name alone, also when the present
  // search doesn't find it.
  expect(toggleRepository(selected, shop.fullName, [])).toEqual([])
  // A name that is neither selected nor listed gives back the very same array, which `toBe` checks
  // and `toEqual` would not.
  expect(toggleRepository(selected, "tidewater/unknown", [shop])).toBe(selected)
  // Only the name and the clone address are replaced, so the address lies at GitLab while
  // everything else is still that of the shop repository.
  const moved = { ...shop, fullName: "a/b", cloneUrl: "https://gitlab.com/a/b.git" }
  expect(() => toggleRepository(selected, "a/b", [moved])).toThrow(
    "Expected repository URL to match its Git provider"
  )
})

it("asks for the sign-in of an organization before it asks to connect again", () => {
  const ssoAuthorization = { organization: "tidewater", url: "https://github.com/sso" }
  // Both remedies apply at once, which shows their order. The last check sets `isPending` as well,
  // and that outranks both.
  const listing = { isPending: false, ssoAuthorization, isReconnectRequired: true }
  expect(getListingRemedy(listing)).toEqual({ kind: "sso", ssoAuthorization })
  expect(getListingRemedy({ ...listing, isPending: true })).toEqual({ kind: "none" })
})

/**
 * The path serves as id and name too, while the owner stays the same whatever the path says. The
 * tests tell the repositories apart by `repoUrl`.
 */
const project = (name: string, ...urls: string[]): CloudProject => ({
  kind: "cloud",
  id: name,
  name,
  isDefault: false,
  isReadOnly: false,
  repositories: urls.map((url) => ({
    provider: "github",
    repoUrl: `https://github.com/${url}`,
    repoId: url,
    repoOwner: "tidewater",
    repoName: url,
    defaultBranch: "main"
  }))
})

it("offers a folder the projects with its repository, those with the fewest first", () => {
  const projects = [
    project("Many", "tidewater/shop", "tidewater/till"),
    project("Second", "tidewater/shop"),
    project("First", "Tidewater/Shop"),
    project("Other", "tidewater/till"),
    project("Empty"),
    { ...project("Foreign", "tidewater/shop"), isReadOnly: true }
  ]
  // Written as an SSH remote, while the projects have web addresses, one of them with capitals.
  // All of these must count as the same repository.
  const githubRepoUrl = "git@github.com:tidewater/shop.git"
  const names = pickerCandidates({ projects, githubRepoUrl }).map(({ name }) => name)
  // They have 0, 1, 1 and 2 repositories. "First" and "Second" tie and are ordered by name,
  // against their order in the input. "Other" has only another repository and "Foreign" is
  // read-only, so both are left out.
  expect(names).toEqual(["Empty", "First", "Second", "Many"])
})

it("marks one provider at a time", async () => {
  const marks = keepInMemory<"pending">()
  await markGitProviderConnectPending("github", marks)
  await markGitProviderConnectPending("gitlab", marks)
  // Only the second key is left, so marking GitLab has to remove the mark of GitHub.
  expect(marks.find().map(([key]) => key)).toEqual([
    GIT_PROVIDER_CONNECT_PENDING_STORAGE_KEYS.gitlab
  ])
})
