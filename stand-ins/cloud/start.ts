import { readFileSync } from "node:fs"
import { createServer } from "node:https"
import type { Server } from "node:net"
import { join } from "node:path"
import { appServers } from "./app-servers/AppServers.ts"
import { CloudData } from "./base/CloudData.ts"
import { CloudService } from "./CloudService.ts"
import type { Fault } from "./Faults.ts"
import type { IssuerOptions } from "./identity/Issuer.ts"
import type { BridgeFault } from "./workspace/BridgeTrouble.ts"

/** What the process that started this one has to say. */
export type CloudRequest =
  | "listen"
  | "tell what arrived"
  | { readonly fault: Fault }
  /** How many times longer than usual the chat's answers take. With 0 they come whole. */
  | { readonly answersTimesLonger: number }
  /** Whether time goes on, and with it whatever answers and agents of the service do. */
  | { readonly timeGoesOn: boolean }
  /** For tests of what lies below the sign-in. */
  | { readonly welcomesStrangers: boolean }
  /** People then sign in through an issuer of the service's own. */
  | { readonly issuer: IssuerOptions }
  /** As if much time had passed since people signed in, or since they began to. */
  | { readonly expire: "flows" | "sessions" }
  /** Goes wrong between workspaces and computers, until the next one. */
  | { readonly bridgeFault: BridgeFault }
  /** Every computer that waits for its workspace is sent away for a moment. */
  | "restart the bridge"
  /** Each time since that moment at which a task was due gives a run. */
  | { readonly runTasksSince: number }

// Keeps its data, the certificates and their keys in the folder that is named. It ends with the process
// that started it, not at the key that also ends the app: that may have something left to send.
const [folder = "", ...options] = process.argv.slice(2)
process.on("disconnect", () => process.exit())
process.on("SIGINT", () => {})

appServers.folder = folder
const service = new CloudService(CloudData.open(join(folder, "data.sqlite")))
// What a meeting is called would depend on the time of the day.
if (options.includes("--empty-calendars")) service.calendarOfDay = () => []
const readPem = (name: string) => readFileSync(join(folder, "certificates", name))
const server = createServer(
  {
    key: readPem("key.pem"),
    cert: readPem("cert.pem"),
    // Named to whoever connects, so that browsers do not ask their user for some other certificate.
    ca: readPem("guest.pem"),
    requestCert: true,
    rejectUnauthorized: false
  },
  (request, response) => {
    const isGuest = "authorized" in request.socket && request.socket.authorized === true
    if (isGuest || service.answersStrangers(request)) void service.answer(request, response)
    else request.socket.destroy()
  }
)

server.on("upgrade", (request, socket, head) => {
  const isGuest = "authorized" in socket && socket.authorized === true
  service.acceptSocket(request, socket, head, isGuest)
})

process.on("message", async (request: CloudRequest, socket: Server) => {
  if (request === "listen") server.listen(socket)
  else if (request === "tell what arrived") process.send?.(service.arrived.splice(0))
  else {
    if (request === "restart the bridge") service.bridges.restart()
    else if ("bridgeFault" in request) service.bridges.disturb(request.bridgeFault)
    else if ("fault" in request) service.fault = request.fault
    else if ("answersTimesLonger" in request)
      service.answersTimesLonger = request.answersTimesLonger
    else if ("timeGoesOn" in request) {
      if (request.timeGoesOn) service.clock.goOn()
      else service.clock.stop()
    } else if ("welcomesStrangers" in request) service.welcomesStrangers = request.welcomesStrangers
    else if ("issuer" in request) await service.identity.openIssuer(request.issuer)
    else if ("runTasksSince" in request) await service.runTasksSince(request.runTasksSince)
    else service.identity.expire(request.expire)
    process.send?.("done")
  }
})
