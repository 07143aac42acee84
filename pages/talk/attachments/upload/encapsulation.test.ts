/*
 * Runs the encapsulation against a real HTTP server on the local machine, with a CloudService that
 * keeps its data in memory. The first half checks a library that is made, the second a request
 * that fails. Both use the same server, so the fault has to be set after the successful part.
 */
import { createTRPCClient, httpLink } from "@trpc/client"
import { once } from "node:events"
import { createServer } from "node:http"
import type { AddressInfo } from "node:net"
import { expect, it, onTestFinished } from "vitest"
import type { ServiceRouter } from "#shared/service/serviceRouter.ts"
import { transformer } from "#shared/service/transformer.ts"
import { CloudData } from "../../../../stand-ins/cloud/base/CloudData.ts"
import { CloudService } from "../../../../stand-ins/cloud/CloudService.ts"
import { encapsulateAndUploadFiles } from "./encapsulateAndUploadFiles.ts"

it("makes a library of each file, and tells which one failed", async () => {
  const cloud = new CloudService(CloudData.open(":memory:"))
  cloud.welcomesStrangers = true
  const server = createServer((request, response) => void cloud.answer(request, response))
  // Port 0 lets the system pick a free one. The number is known only once the server listens, so
  // the URL is built after this.
  await once(server.listen(0, "127.0.0.1"), "listening")
  onTestFinished(() => void server.close())
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}/api/trpc`
  const api = createTRPCClient<ServiceRouter>({ links: [httpLink({ url, transformer })] })

  const result = await encapsulateAndUploadFiles([new File(["hello"], "plan.txt")], api)
  const library = {
    id: expect.any(String) as string,
    name: "plan.txt",
    owner: true,
    visibility: "private"
  }
  expect(result).toEqual({ encapsulationLibraries: [library], failedFileEncapsulation: [] })
  // Reading the library back by its id shows that the service has kept it.
  const id = result.encapsulationLibraries[0]?.id ?? ""
  expect((await api.library.get.query({ id })).name).toBe("plan.txt")

  cloud.fault = { status: 503 }
  const file = new File([], "plan.txt")
  // The call still resolves: the failure is in the result, next to its file.
  const { failedFileEncapsulation } = await encapsulateAndUploadFiles([file], api)
  expect(failedFileEncapsulation.map((failure) => failure.file)).toEqual([file])
})
