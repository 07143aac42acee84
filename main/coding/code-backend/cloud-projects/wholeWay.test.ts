import { expect, it, onTestFinished } from "vitest"
import { startCoding } from "../../../../stand-ins/cloud/coding/fixtures/startCoding.ts"
import type { CodeProcedureClient } from "../contract/createCodeTrpcClient.ts"
import { aCodeEndpoint } from "../fixtures/aCodeEndpoint.ts"
import { aProjectHost } from "../local/projects/fixtures/aProjectHost.ts"

/** The cloud as it is, except that the answers to new projects are lost on the way while `isSo`. */
function losingAnswers(cloud: CodeProcedureClient, isSo: () => boolean): CodeProcedureClient {
  const { create } = cloud.projects
  const mutate = async (...call: Parameters<typeof create.mutate>) => {
    const project = await create.mutate(...call)
    if (isSo()) throw new TypeError("fetch failed")
    return project
  }
  const projects = new Proxy(cloud.projects, {
    get: (target, name) => (name === "create" ? { mutate } : Reflect.get(target, name))
  })
  return new Proxy(cloud, {
    get: (target, name) => (name === "projects" ? projects : Reflect.get(target, name))
  })
}

it("brings a folder with a remote into the cloud once, and lets go of it when it is gone there", async () => {
  const [cloud, { backend, folder, git }] = await Promise.all([startCoding(), aProjectHost()])
  onTestFinished(() => cloud[Symbol.asyncDispose]())
  let isLosing = true
  const { page } = aCodeEndpoint(
    losingAnswers(cloud.client, () => isLosing),
    backend
  )
  const inCloud = async () => (await cloud.client.projects.list.query({ limit: 100 })).items.length
  const before = await inCloud()
  git("remote", "add", "origin", "git@github.com:tidewater-dairy/web-shop.git")
  const { id } = await page.projects.createLocal.mutate({ rootPath: folder, name: "Shop" })

  const { candidates, savedLink } = await page.projectLinks.pickerLoad.mutate({ rootPath: folder })
  expect(candidates.items[0]).toMatchObject({ name: "Web shop", recommended: true })
  expect(savedLink).toMatchObject({ projectId: id, projectName: "Shop", directoryPath: folder })

  const bring = () =>
    page.projectLinks.createCloudProject.mutate({ rootPath: folder, projectName: "Shop" })
  await expect(bring()).rejects.toMatchObject({ data: { code: "SERVICE_UNAVAILABLE" } })
  isLosing = false
  const { cloudProjectId, link } = await bring()
  expect(savedLink).toMatchObject(link)
  expect(await inCloud()).toBe(before + 1)
  const { items } = await page.projects.list.query({ limit: 100 })
  expect(items).toHaveLength(before + 1)
  expect(items[0]).toMatchObject({
    kind: "local",
    id,
    cloudProject: { id: cloudProjectId, repositories: [{ repoName: "web-shop" }] }
  })

  await cloud.client.projects.delete.mutate({ id: cloudProjectId })
  expect(await page.projects.byId.query({ id })).toMatchObject({ id, cloudProjectId: null })
})
