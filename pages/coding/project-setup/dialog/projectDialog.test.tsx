/*
 * Drives the dialogs for creating and editing a project in a real browser page, against an example
 * service whose procedures are answered by the tests. Each test mounts a small host component that
 * holds the open state, works the dialog by clicks and keys, and then compares the requests the
 * service noted with what was entered. Requests are noted before an answer or an error is given,
 * so failed tries count too. The expectations are awaited between steps because the dialog changes
 * its content asynchronously.
 */
import { TRPCClientError } from "@trpc/client"
import { useEffect, useState } from "react"
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aCloudProject, aFolderProject } from "../../../places/code/home/examples/ExampleHome.tsx"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import type {
  CodeAnswers,
  ExampleCodeService
} from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { useIsLoaded } from "../../../service/kept/index.ts"
import {
  connectMarks,
  markGitProviderConnectPending
} from "../repositories/connection/connectMarks.ts"
import { CreateProjectDialog } from "./CreateProjectDialog.tsx"
import { EditProjectDialog } from "./EditProjectDialog.tsx"
import {
  answerForProjects,
  ExampleProjects,
  projectService
} from "./examples/ExampleNewProject.tsx"
import { useCreateProjectDialogOpenState } from "./useCreateProjectDialogOpenState.ts"

beforeEach(answerForProjects)

/**
 * Locators look the element up when they are used, so these can stand outside the tests and still
 * find what each test has mounted.
 */
const dialog = page.getByRole("dialog")
const button = (name: string | RegExp) => page.getByRole("button", { name })
const repository = (name: string) => page.getByRole("option", { name: `tidewater/${name}` })
/**
 * Shared by the whole module, and Home adds to it in more than one test. A test that reads it has
 * to empty it as well.
 */
const created: string[] = []

/**
 * The folder chooser answers at once with a fixed path. Its last part, "web-shop", is the name the
 * dialog is expected to propose for a folder.
 */
function Home() {
  const [isOpen, setIsOpen] = useCreateProjectDialogOpenState()
  return (
    <>
      <button type="button" onClick={() => setIsOpen(true)}>
        New project
      </button>
      <CreateProjectDialog
        isOpen={isOpen}
        onOpenChange={setIsOpen}
        completion={{ type: "return_to_caller", onCreated: ({ name }) => created.push(name) }}
        chooseFolder={async () => "/home/nora/web-shop"}
      />
    </>
  )
}

const open = (service: ExampleCodeService) =>
  mount(
    <ExampleProjects service={service}>
      <Home />
    </ExampleProjects>
  )

/** Notes what it is asked to make. */
function makingService(answers: CodeAnswers = {}) {
  // The default handlers add to this list. Since the given answers are spread last, an answer for
  // the same procedure replaces the default one whole and has to note its requests itself.
  const requests: unknown[] = []
  const service = projectService({
    "projects.create": (request: { name: string }) => {
      requests.push(request)
      return aCloudProject(request)
    },
    "projectLinks.createCloudProject": (request: { rootPath: string; projectName: string }) => {
      requests.push(request)
      const { rootPath: directoryPath, projectName } = request
      return { link: { projectId: "p", projectName, directoryPath }, cloudProjectId: "c" }
    },
    "projects.byId": () => aFolderProject("web-shop"),
    ...answers
  })
  return { service, requests }
}

it("makes a project of repositories that were found by keyboard alone", async () => {
  // The handler reads this at each call: the first press of "Create project" fails, and after the
  // switch below the second one gets through with the same entries.
  let isAway = true
  const { service, requests } = makingService({
    "projects.create": (request: { name: string }) => {
      requests.push(request)
      if (isAway) throw new Error("Away")
      return aCloudProject(request)
    }
  })
  await open(service)
  await button("New project").click()
  await button(/^Repositories/).click()
  await expect.element(button("GitHub")).toHaveFocus()
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("radio", { name: "tidewater" })).toHaveFocus()
  await button("Continue").click()

  const search = page.getByRole("searchbox", { name: "Search repositories" })
  await expect.element(search).toHaveFocus()
  await expect.element(search).toHaveAttribute("placeholder", "Search 5,000 repositories")
  await userEvent.keyboard("004")
  // Waits until the list is filtered. Without this the arrow keys could still move through the
  // unfiltered rows.
  await expect.element(repository("shop-0001")).not.toBeInTheDocument()
  // With names that count up in four digits, "004" is found first in shop-0004 and next in
  // shop-0040. Two steps down therefore reach shop-0040, and the space selects it.
  await userEvent.keyboard("{ArrowDown}{ArrowDown} ")
  await expect.element(repository("shop-0040")).toHaveAttribute("aria-selected", "true")
  await button("Use 1 repository").click()

  const name = page.getByLabelText("Name")
  // With no folder chosen, the first repository gives the project its name. The typed "Till" then
  // replaces the proposal and must survive the failed try.
  await expect.element(name).toHaveValue("shop-0040")
  await name.fill("Till")
  await button("Create project").click()
  await expect.element(page.getByText(/^The project could not be created/)).toBeVisible()
  isAway = false
  await button("Create project").click()
  await expect.element(dialog).not.toBeInTheDocument()
  // Taking everything out both reads the names and leaves the list empty. One entry shows that the
  // failed try reported no project.
  expect(created.splice(0)).toEqual(["Till"])
  expect(requests).toHaveLength(2)
  expect(requests[1]).toMatchObject({ name: "Till", repositories: [{ repoName: "shop-0040" }] })
})

it("makes one project of a folder and of repositories beside its own", async () => {
  const { service, requests } = makingService()
  await open(service)
  await button("New project").click()
  await button(/^A folder/).click()
  await expect.element(page.getByText("tidewater/shop-0001")).toBeVisible()
  await button("Add repositories").click()
  // Where the folder comes from, others are too.
  const top = () => repository("shop-0002").element().getBoundingClientRect().top
  await expect.element(repository("shop-0002")).toBeVisible()
  // The position is measured before the first choice, once the row is known to be visible, because
  // there is nothing to measure earlier.
  const topBefore = top()
  await repository("shop-0002").click()
  // The entry for the chosen repository must have appeared before the row is measured again, or
  // the comparison would hold simply because nothing had changed yet.
  await expect.element(button("Take out tidewater/shop-0002")).toBeVisible()
  // Whoever presses twice means the same row.
  expect(top()).toBe(topBefore)
  await repository("shop-0003").click()
  await button("Take out tidewater/shop-0002").click()
  // Two were added and one taken out again, which leaves shop-0003.
  await button("Use 1 repository").click()
  await expect.element(page.getByLabelText("Name")).toHaveValue("web-shop")
  await page.getByLabelText("Instructions").fill("Test first")
  await button("Create project").click()
  await expect.element(dialog).not.toBeInTheDocument()
  // The arrays must agree in length, so this also proves that a single request was sent. The field
  // rootPath shows that it went to the procedure for linked folders and not to "projects.create".
  expect(requests).toMatchObject([
    {
      rootPath: "/home/nora/web-shop",
      projectName: "web-shop",
      instructions: "Test first",
      repositories: [{ repoName: "shop-0003" }]
    }
  ])
})

/**
 * Shows Home only after the mark has been written, so that the dialog's open state finds a pending
 * connection from its first render. Writing waits until the marks are loaded.
 */
function Marked() {
  const marks = connectMarks(useAuthenticatedSession().session)
  const isLoaded = useIsLoaded(marks)
  const [isMarked, setIsMarked] = useState(false)
  useEffect(() => {
    if (isLoaded) void markGitProviderConnectPending("github", marks).then(() => setIsMarked(true))
  }, [marks, isLoaded])
  return isMarked && <Home />
}

it("is open again for who was connecting a provider, until they give up", async () => {
  const { service } = makingService()
  const close = await mount(
    <ExampleProjects service={service}>
      <Marked />
    </ExampleProjects>
  )
  await expect.element(dialog).toBeVisible()
  await userEvent.keyboard("{Escape}")
  await expect.element(dialog).not.toBeInTheDocument()
  close()
  await open(service)
  // Waiting for the button proves that the page has rendered. The absence of the dialog would
  // otherwise be true of an empty page too.
  await expect.element(button("New project")).toBeVisible()
  await expect.element(dialog).not.toBeInTheDocument()
})

it("says what stays before it deletes a project, and sends only what was changed", async () => {
  const requests: unknown[] = []
  const note = (request: unknown) => void requests.push(request)
  const service = projectService({
    "projects.update": (request: object) => {
      note(request)
      return { ...aFolderProject("creamery"), ...request }
    },
    "projects.delete"(request: unknown) {
      // Noted before the error is thrown, so the request is counted although its answer is
      // NOT_FOUND.
      note(request)
      // An earlier try has got through, and only its answer was lost.
      throw TRPCClientError.from({
        error: { code: -32_004, message: "Gone", data: { code: "NOT_FOUND" } }
      } as never)
    }
  })
  const edit = () =>
    mount(
      <ExampleProjects service={service}>
        <Edited />
      </ExampleProjects>
    )
  const close = await edit()
  await page.getByLabelText("Name").fill("")
  await button("Save").click()
  await expect.element(page.getByText("Give the project a name.")).toBeVisible()
  await page.getByLabelText("Name").fill("Cheese")
  await button("Save").click()
  await expect.element(dialog).not.toBeInTheDocument()
  close()
  // Mounted anew, the host starts open again and with its original project, whatever was saved
  // before.
  await edit()
  await button("Delete project").click()
  await expect.element(page.getByText("/home/nora/creamery")).toBeVisible()
  // The first press only leads to the text that names the folder which stays. This second one
  // sends the request.
  await button("Delete project").click()
  await expect.element(dialog).not.toBeInTheDocument()
  const id = "/home/nora/creamery"
  // The save with an empty name has sent nothing, and the successful one carries only the id and
  // the changed name, without the untouched instructions.
  expect(requests).toEqual([{ id, name: "Cheese" }, { id }])
})

function Edited() {
  const [isOpen, setIsOpen] = useState(true)
  const project = aFolderProject("creamery")
  return (
    <EditProjectDialog
      project={project}
      isOpen={isOpen}
      onOpenChange={setIsOpen}
      onDeleted={() => {}}
    />
  )
}
