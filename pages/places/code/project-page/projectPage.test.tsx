/*
 * Tests the project page in a browser, with the whole home mounted on a fake service and driven by
 * clicks and keys. The tests follow texts that must not get lost: a message whose session could
 * not be made, one written before its folder gets a cloud side, instructions typed just before
 * leaving, and a message whose project comes back under another id. Each test overrides the
 * procedures it needs by name, and some change their answers midway.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { LocalProject, Project } from "#shared/service/code/projects.ts"
import type { NewSession } from "#shared/service/code/sessions.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { createOptimisticSession } from "../../../coding/session-records/index.ts"
import { codeTrpcKeys } from "../../../service/code-procedures/index.ts"
import { queryClient } from "../../../service/query/index.ts"
import {
  aCloudProject,
  aFolderProject,
  answerForHome,
  codeServiceWith,
  ExampleHome
} from "../home/examples/ExampleHome.tsx"

beforeEach(() => answerForHome())

/**
 * A locator looks its element up again at each use, so it still finds the composer after the page
 * has changed.
 */
const field = page.getByRole("textbox", { name: "Message" })
/**
 * The composer's text is read as content and not as a form value. Blanks around it do not count.
 */
const written = () => field.element().textContent?.trim()
const heading = (name: string) => page.getByRole("heading", { name, exact: true })
const shop = aFolderProject("shop")
const shopPage = `/code/${encodeURIComponent(shop.id)}`

it("gives a session that was not made back to its project, and says where that is", async () => {
  // Rejected by hand further down, so the creation stays open until the user is on another page.
  const { promise: isAnswered, reject: fail } = Promise.withResolvers<never>()
  const service = codeServiceWith([shop, aFolderProject("stock")], {
    "sessions.create": () => isAnswered
  })
  await mount(
    <>
      <ExampleHome service={service} href={shopPage} chooseFolder={null} />
      <SivoInternalToaster />
    </>
  )
  await field.click()
  await userEvent.keyboard("Fix the failing test{Enter}")
  // Leaves while the session is still being made, so the failure meets a page with another text in
  // its composer.
  await page.getByRole("link", { name: "New session" }).click()
  await field.click()
  await userEvent.keyboard("Something else")
  fail(new Error("No room"))
  await expect.element(page.getByText("Your message waits in the project “shop”.")).toBeVisible()
  // The returned message must not replace what is being written here. It waits in its own project,
  // where the toast's button leads.
  await expect.poll(written).toBe("Something else")
  await page.getByRole("button", { name: "Open", exact: true }).click()
  await expect.element(heading("shop")).toBeVisible()
  await expect.poll(written).toBe("Fix the failing test")
})

it("gives a folder a side in the cloud when a session is to work there", async () => {
  const requests: NewSession[] = []
  // What projects.byId answers at the moment. Linking replaces it, so the next fetch brings the
  // linked project.
  let project = shop as LocalProject
  const cloudProject = aCloudProject({ name: "shop" })
  const service = codeServiceWith([shop], {
    "projects.byId": () => project,
    "projectLinks.resolveRoot": ({ rootPath }: { rootPath: string }) => ({
      eligible: true,
      root: { directoryPath: rootPath, directoryName: "shop" }
    }),
    "projectLinks.pickerLoad": () => ({
      candidates: {
        items: [{ projectId: "c", name: "web-shop", recommended: true }],
        nextCursor: null
      }
    }),
    "projectLinks.link": ({ projectId }: { projectId: string }) => {
      // The spread keeps the folder's id and paths; only the cloud side is added.
      project = { ...project, cloudProjectId: projectId, cloudProject }
      return { link: { projectId: shop.id, projectName: "shop", directoryPath: shop.id } }
    },
    "sessions.create": (request: NewSession) => {
      // Kept so that the end of the test can check which host and text were really sent.
      requests.push(request)
      const { projectId, idempotencyKey, hostKind } = request
      return { ...createOptimisticSession(projectId, idempotencyKey, hostKind), id: "made" }
    }
  })
  await mount(<ExampleHome service={service} href={shopPage} chooseFolder={null} />)
  await field.click()
  await userEvent.keyboard("Look at the prices")
  await page.getByRole("button", { name: "Where it works: On this computer" }).click()
  await page.getByRole("menuitemradio", { name: /^In the cloud/ }).click()
  await page.getByRole("dialog").getByRole("combobox", { name: "Project" }).click()
  await page.getByRole("option", { name: /^web-shop/ }).click()
  await expect
    .element(page.getByRole("button", { name: "Where it works: In the cloud" }))
    .not.toHaveAttribute("aria-busy")
  // The dialog has to be gone before the composer is clicked again, or the click and the Enter key
  // could miss it.
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument()
  // The message was typed before the linking and is not typed again, so the request also shows
  // that the draft has outlived it.
  await field.click()
  await userEvent.keyboard("{Enter}")
  await expect.element(heading("Session made")).toBeVisible()
  expect(requests).toMatchObject([
    { hostKind: "cloud-sandbox", content: [{ text: "Look at the prices" }] }
  ])
})

it("saves instructions that were typed just before leaving", async () => {
  const project = aCloudProject()
  const saved: (string | undefined)[] = []
  const service = codeServiceWith([project], {
    "projects.update": ({ instructions }: { instructions?: string }) => {
      saved.push(instructions)
      return { ...project, instructions }
    }
  })
  await mount(<ExampleHome service={service} href="/code/c" chooseFolder={null} />)
  await page.getByRole("tab", { name: "Folders, repositories, instructions" }).click()
  await page.getByRole("textbox", { name: "Instructions" }).fill("Prices are in cents.")
  // The link is followed right after the text is filled in, without waiting for the typing pause,
  // so the save has to outlive the form.
  await page.getByRole("link", { name: "New session" }).click()
  // The whole array is compared, so a partial text saved first would fail as well.
  await expect.poll(() => saved).toEqual(["Prices are in cents."])
})

it("takes a message along when a folder elsewhere has taken the project in", async () => {
  const inCloud = aCloudProject({ id: "in-cloud", name: "shop" })
  let project: Project = inCloud
  const service = codeServiceWith([], { "projects.byId": () => project })
  await mount(<ExampleHome service={service} href="/code/in-cloud" chooseFolder={null} />)
  await field.click()
  await userEvent.keyboard("Look at the prices")
  // The project now comes back under the folder's id, with the former cloud project as its linked
  // side. The message was written under "in-cloud" and has to turn up under the new id.
  project = { ...(shop as LocalProject), cloudProjectId: inCloud.id, cloudProject: inCloud }
  // Makes the mounted page ask again, so that it gets the changed answer.
  await queryClient.invalidateQueries(codeTrpcKeys.projects.pathFilter())
  // The folder's id on the page shows that the change has arrived. Before that, the composer would
  // hold the message anyway and the next check would prove nothing.
  await expect.element(page.getByText(shop.id)).toBeVisible()
  await expect.poll(written).toBe("Look at the prices")
})
