/*
 * Lets the conformance checker for the Model Context Protocol try this service's connectors as its
 * client. Each test case starts the checker as a process of its own and hands it a command line
 * that carries the address of a small HTTP server in this process. A JSON body that arrives there
 * is read as a CheckedServer, and useServer then adds that server, connects it and calls its tools
 * through the same procedures that the app uses. A failure goes back as a 500 with the error as
 * text, and the checker's exit decides the test.
 */
import { execFile } from "node:child_process"
import { once } from "node:events"
import { mkdtempSync, rmSync } from "node:fs"
import { createServer } from "node:http"
import type { AddressInfo } from "node:net"
import { tmpdir } from "node:os"
import { join } from "node:path"
import { json } from "node:stream/consumers"
import { fileURLToPath } from "node:url"
import { inspect, promisify } from "node:util"
import { afterAll, beforeAll, it } from "vitest"
import { connectorProcedures } from "#shared/service/connectors.ts"
import { router } from "#shared/service/procedures.ts"
import { CloudData } from "../base/CloudData.ts"
import { Account } from "../people/Account.ts"
import { firstPeople, People } from "../people/People.ts"
import { connectors } from "./connectors.ts"
import { ConnectorStore } from "./ConnectorStore.ts"
import { SignInPage } from "./SignInPage.ts"
import { withConnector } from "./withConnector.ts"

/** A server that checks what arrives there, and as whom it knows us already. */
interface CheckedServer {
  readonly server: string
  readonly client_id?: string
  readonly client_secret?: string
}

const signIns = new SignInPage("https://conformance-test.local/client-metadata.json")

/** Does what happens when a person adds a server, connects it, and has its tools called. */
async function useServer({ server, client_id, client_secret }: CheckedServer): Promise<void> {
  // Fresh data in memory for each request, so no client registration or token from one scenario
  // helps the next.
  const data = CloudData.open(":memory:")
  const account = new Account(firstPeople[0].id, new People(data), data)
  const area = router(connectorProcedures(connectors(account, signIns))).createCaller({})
  const { id: integrationId, computedInfo } = await area.createConnector({
    server,
    title: "Checked",
    ...(client_id !== undefined && { auth_data: { client_id, client_secret } })
  })
  /** Goes through the server's pages as a browser does. People agree there at once. */
  const signIn = async () => {
    const appUrl = "https://cloud.example/callback?scheme=wendle"
    // fetch follows redirects, so this one call goes from the server's page to the address of
    // SignInPage, which trades the code for tokens before it answers. When it resolves, a
    // successful sign-in is already stored.
    await fetch((await area.startOAuth({ integrationId, appUrl })).authUrl)
  }
  const callTools = () =>
    withConnector(new ConnectorStore(account), integrationId, async (client) => {
      const { tools } = await client.listTools()
      for (const { name } of tools) await client.callTool({ name, arguments: { a: 2, b: 3 } })
    })

  if (computedInfo.hasEmptyAuth) await area.connectWithoutAuth({ integrationId })
  else await signIn()
  // Some tools want more than the person has agreed to at first.
  await callTools().catch(async () => {
    // startOAuth now passes on the missingScope that the credential may have got from the failed
    // call. A second failure isn't caught here and ends as a 500.
    await signIn()
    await callTools()
  })
}

const folder = mkdtempSync(join(tmpdir(), "conformance-"))
const door = createServer(async (request, response) => {
  try {
    await useServer((await json(request)) as CheckedServer)
    response.end()
  } catch (error) {
    // Without this answer the rejection would go unhandled and the request would stay open.
    response.writeHead(500).end(inspect(error))
  }
})
beforeAll(async () => {
  // Port 0 has the system pick a free one, which the test reads from door.address().
  await once(door.listen(0, "127.0.0.1"), "listening")
})
afterAll(() => {
  door.close()
  rmSync(folder, { recursive: true })
})

const toPath = (url: string): string => fileURLToPath(import.meta.resolve(url))

it.each([
  ["--scenario", "initialize"],
  ["--scenario", "tools_call"],
  ["--suite", "auth"]
])(
  "keeps to the protocol: %s %s",
  async (...choice) => {
    const { port } = door.address() as AddressInfo
    // The command is a single string, so the quotes hold together paths that contain spaces.
    const client = `"${process.execPath}" "${toPath("./fixtures/conformanceClient.ts")}" http://127.0.0.1:${port}`
    const checker = toPath("@modelcontextprotocol/conformance/dist/index.js")
    // The checker's limit of 100000 stays below the test's 120_000, so it can end and report
    // before vitest gives up.
    const options = ["--command", client, "--output-dir", folder, "--timeout", "100000"]
    // It ends with an error when a check fails.
    await promisify(execFile)(process.execPath, [checker, "client", ...options, ...choice])
  },
  120_000
)
