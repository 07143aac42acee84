import { expect, it, onTestFinished } from "vitest"
import type { CloudProject } from "#shared/service/code/projects.ts"
import { startCoding } from "../../../../stand-ins/cloud/coding/fixtures/startCoding.ts"
import type { CodeProcedureClient } from "../contract/createCodeTrpcClient.ts"
import { aCodeEndpoint } from "../fixtures/aCodeEndpoint.ts"
import { aProjectHost } from "../local/projects/fixtures/aProjectHost.ts"

type CloudProjects = CodeProcedureClient["projects"]

/** The cloud as it is, but for some of its procedures for projects. */
function withProjects(
  cloud: CodeProcedureClient,
  changed: (projects: CloudProjects) => object
): CodeProcedureClient {
  // Gets the real procedures, so that a replacement can still call the one it stands for.
  const own = changed(cloud.projects)
  const projects = new Proxy(cloud.projects, {
    get: (target, name) => Reflect.get(name in own ? own : target, name)
  })
  // Only `projects` is swapped. The client that was passed in stays as it was.
  return new Proxy(cloud, {
    get: (target, name) => (name === "projects" ? projects : Reflect.get(target, name))
  })
}

/** The answers to new projects are lost on the way while `isSo`. */
const losingAnswers = (cloud: CodeProcedureClient, isSo: () => boolean): CodeProcedureClient =>
  withProjects(cloud, ({ create }) => ({
    create: {
      async mutate(...call: Parameters<typeof create.mutate>) {
        // The real call comes first: by the time of the error the cloud has the project, and only
        // the page doesn't know.
        const project = await create.mutate(...call)
        if (isSo()) throw new TypeError("fetch failed")
        return project
      }
    }
  }))

/** So slow that whoever does not insist gets what it said first. */
const telling = (cloud: CodeProcedureClient, first: CloudProject): CodeProcedureClient =>
  withProjects(cloud, ({ byId }) => ({
    byId: {
      // The presence of the key counts, not its value. Any other query gets the snapshot `first`,
      // however much has changed since.
      query: async (...[input, options]: Parameters<typeof byId.query>) =>
        "isFreshOnly" in (options?.context ?? {}) ? byId.query(input, options) : first
    }
  }))

it("brings a folder with a remote into the cloud once, and lets go of it when it is gone there", async () => {
  const [cloud, { backend, folder, git }] = await Promise.all([startCoding(), aProjectHost()])
  onTestFinished(() => cloud[Symbol.asyncDispose]())
  // Read anew at each creation, so the test can switch the losses off without a new endpoint.
  let isLosing = true
  const { page } = aCodeEndpoint(
    losingAnswers(cloud.client, () => isLosing),
    backend
  )
  // Counted past the endpoint, so it shows what the cloud has and not what the page is told.
  const inCloud = async () => (await cloud.client.projects.list.query({ limit: 100 })).items.length
  const before = await inCloud()
  git("remote", "add", "origin", "git@github.com:tidewater-dairy/web-shop.git")
  const { id } = await page.projects.createLocal.mutate({ rootPath: folder, name: "Shop" })

  const { candidates, savedLink } = await page.projectLinks.pickerLoad.mutate({ rootPath: folder })
  expect(candidates.items[0]).toMatchObject({ name: "Web shop", recommended: true })
  expect(savedLink).toMatchObject({ projectId: id, projectName: "Shop", directoryPath: folder })

  const bring = () =>
    page.projectLinks.createCloudProject.mutate({ rootPath: folder, projectName: "Shop" })
  // This try fails for the page but leaves a project in the cloud.
  await expect(bring()).rejects.toMatchObject({ data: { code: "SERVICE_UNAVAILABLE" } })
  isLosing = false
  const { cloudProjectId, link } = await bring()
  expect(savedLink).toMatchObject(link)
  // Two tries, one project: the second has to find the lost one instead of making another.
  expect(await inCloud()).toBe(before + 1)
  const { items } = await page.projects.list.query({ limit: 100 })
  // The local project and the cloud project behind it share a row. With 5 before, there are 6 rows
  // and not 7.
  expect(items).toHaveLength(before + 1)
  expect(items[0]).toMatchObject({
    kind: "local",
    id,
    cloudProject: { id: cloudProjectId, repositories: [{ repoName: "web-shop" }] }
  })

  // Deleted past the endpoint, so this machine can learn of it only by asking, which the next read
  // does.
  await cloud.client.projects.delete.mutate({ id: cloudProjectId })
  expect(await page.projects.byId.query({ id })).toMatchObject({ id, cloudProjectId: null })
})

it("tells instructions as they are, however slow the cloud is", async () => {
  const [cloud, { backend, folder }] = await Promise.all([startCoding(), aProjectHost()])
  onTestFinished(() => cloud[Symbol.asyncDispose]())
  const [first] = (await cloud.client.projects.list.query({})).items as CloudProject[]
  // `first` was read before any change, so it stands for an outdated answer.
  const { page } = aCodeEndpoint(telling(cloud.client, first!), backend)
  const { link } = await page.projectLinks.link.mutate({
    rootPath: folder,
    projectId: first!.id,
    projectName: first!.name
  })
  // The later calls go by the id in the link that came back, not by the one that was sent.
  const id = link.projectId
  const mine = await page.projects.update.mutate({ id, instructions: "Mine" })
  expect(mine).toMatchObject({ id, cloudProject: { instructions: "Mine" } })
  // Changed behind the page's back, so no answer to the page's own update can hold this text.
  await cloud.client.projects.update.mutate({ id: first!.id, instructions: "Theirs" })
  // A query that doesn't insist would bring back `first`, from before both changes.
  const now = await page.projects.byId.query({ id, isFresh: true })
  expect(now).toMatchObject({ id, cloudProject: { instructions: "Theirs" } })
})
