import { expect, it } from "vitest"
import { aRepository } from "../repositories/examples/gitProviderAnswers.ts"
import { folderRepository } from "../repositories/folderRepository.ts"
import { createRepoDraftFromGitProviderRepository } from "../repositories/listing/repositorySelection.ts"
import {
  applyRepositories,
  emptyDialog,
  goBack,
  reduceProjectDialog,
  type ProjectDialogAction,
  type ProjectDialogState
} from "./projectDialogState.ts"

const shop = createRepoDraftFromGitProviderRepository(aRepository("tidewater/shop"))
const till = createRepoDraftFromGitProviderRepository(aRepository("tidewater/till"))

const act = (state: ProjectDialogState, ...actions: ProjectDialogAction[]): ProjectDialogState =>
  actions.reduce(reduceProjectDialog, state)
const select = (...repositories: (typeof shop)[]): ProjectDialogAction => ({
  type: "repositories_selected",
  selection: { provider: "github", repositories }
})

it.each([
  { typed: "web", proposed: "web", name: "shop" },
  { typed: "  ", proposed: "web", name: "shop" },
  { typed: "My shop", proposed: "web", name: "My shop" }
])("turns the name “$typed” into “$name”", ({ typed, proposed, name }) => {
  const before = { draft: { name: typed, repositories: [] }, autoName: proposed, lastScope: null }
  expect(applyRepositories(before, [shop], "shop")).toEqual({
    draft: { name, repositories: [shop] },
    autoName: "shop",
    lastScope: null
  })
})

it("leads back step by step, and takes nothing along", () => {
  const form = act(emptyDialog, { type: "picker_opened" }, select(shop))
  const picker = goBack(form)
  expect(picker).toMatchObject({ step: "select_repositories", selection: [shop] })
  expect(goBack(picker)).toBe(picker)
  const start = act(picker, { type: "picker_left" })
  expect(start).toEqual({ ...emptyDialog, draft: form.draft, autoName: "shop" })

  const ofFolder = act(
    emptyDialog,
    { type: "folder_selected", rootPath: "/home/nora/web" },
    { type: "picker_opened" }
  )
  // Out of the picker, which the form has opened, the way leads to that form.
  expect(act(ofFolder, { type: "picker_left" })).toMatchObject({ step: "form", cameFrom: "start" })
  expect(act(ofFolder, select(till))).toMatchObject({ step: "form", draft: { name: "web" } })
})

it("leaves its name to a project that there is already", () => {
  const draft = { name: "shop", repositories: [shop] }
  const edited: ProjectDialogState = { ...emptyDialog, step: "form", cameFrom: null, draft }
  expect(goBack(edited)).toBe(edited)
  const removal = { type: "repository_removed", fullName: "tidewater/shop" } as const
  const changed = act(edited, removal, { type: "picker_opened" }, select(shop, till), removal)
  expect(changed).toMatchObject({ cameFrom: null, draft: { name: "shop", repositories: [till] } })
})

it.each([
  { git: undefined, repository: undefined },
  { git: {}, repository: { label: "web" } },
  { git: { githubRepoUrl: "https://git.example/a/b" }, repository: { label: "web" } },
  { git: { githubRepoUrl: "https://nora:key@github.com/a/b" }, repository: { label: "web" } },
  {
    git: { githubRepoUrl: "https://github.com/a/b.git" },
    repository: { provider: "github", label: "a/b" }
  }
])("calls the repository of a folder with $git so", ({ git, repository }) => {
  const root = { directoryName: "web", ...(git && { git }) }
  expect(folderRepository(root)).toEqual(repository)
})
