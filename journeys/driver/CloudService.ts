import { fork, spawnSync, type ChildProcess } from "node:child_process"
import { once } from "node:events"
import { mkdtempSync, rmSync, symlinkSync } from "node:fs"
import { createServer, type AddressInfo } from "node:net"
import { tmpdir } from "node:os"
import { join } from "node:path"
import type { Fault } from "../../stand-ins/cloud/Faults.ts"
import type { CloudRequest } from "../../stand-ins/cloud/start.ts"
import type { BridgeFault } from "../../stand-ins/cloud/workspace/BridgeTrouble.ts"
import { preparedStandIns, standIn } from "./standIn.ts"

/** Under which the cloud serves one organization alone. */
export const organizationHost = "halden.oska-cloud.localhost"
/** A server that a company runs itself. */
export const companyHost = "oska.harbour.localhost"
/** Where a company uses the service that everybody uses. */
export const tenantHost = "chat.harbour.oska-cloud.localhost"
const serviceHost = "oska-cloud.localhost"
/** Where pages of apps are shown. */
const appHosts = "*.oska-apps.localhost"

/** The cloud beside an app. A journey can disturb it, take it away and bring it back. */
export class CloudService {
  readonly #folder = mkdtempSync(join(tmpdir(), "cloud-"))
  readonly #certificates = join(this.#folder, "certificates")
  #process: ChildProcess | null = null
  #port = 0

  static async start(): Promise<CloudService> {
    const cloud = new CloudService()
    if (preparedStandIns) {
      symlinkSync(join(preparedStandIns, "certificates"), cloud.#certificates, "junction")
    } else makeCertificates(cloud.#certificates)
    await cloud.comeBack()
    return cloud
  }

  /** Where it listens. */
  get address(): string {
    return `127.0.0.1:${this.#port}`
  }

  /** Leads an app that starts with it to this service. */
  get environment(): NodeJS.ProcessEnv {
    return {
      OSKA_SERVICE_ADDRESS: this.address,
      OSKA_SERVICE_AUTHORITY: join(this.#certificates, "cert.pem"),
      OSKA_SERVICE_IDENTITY: join(this.#certificates, "guest-key.pem")
    }
  }

  async comeBack(): Promise<void> {
    const socket = createServer().listen(this.#port, "127.0.0.1")
    await once(socket, "listening")
    this.#port = (socket.address() as AddressInfo).port
    // A test's own switches would make it load what is meant for developers.
    this.#process = fork(standIn("cloud"), [this.#folder, "--empty-calendars"], { execArgv: [] })
    this.#process.send("listen" satisfies CloudRequest, socket, () => socket.close())
  }

  async goAway(): Promise<void> {
    const running = this.#process
    this.#process = null
    if (running?.kill()) await once(running, "exit")
  }

  async disturb(fault: Fault): Promise<void> {
    await this.#ask({ fault })
  }

  /** What goes wrong between workspaces and computers from now on. */
  async disturbBridge(bridgeFault: BridgeFault): Promise<void> {
    await this.#ask({ bridgeFault })
  }

  /** Sends away every computer that waits for its workspace, as a new version of the service does. */
  async restartBridge(): Promise<void> {
    await this.#ask("restart the bridge")
  }

  /** The chat's answers then come whole, not as somebody would write them. */
  async answerAtOnce(): Promise<void> {
    await this.#ask({ answersTimesLonger: 0 })
  }

  /** Nobody then has to hurry to see an answer that is being written. */
  async answerSlowly(timesLonger = 20): Promise<void> {
    await this.#ask({ answersTimesLonger: timesLonger })
  }

  /**
   * Time stands still for whatever the service does by itself, such as an answer: nobody has to be faster.
   * What is asked now begins when `goOn` is called.
   */
  async hold(): Promise<void> {
    await this.#ask({ timeGoesOn: false })
  }

  async goOn(): Promise<void> {
    await this.#ask({ timeGoesOn: true })
  }

  /** Takes everybody for the first person: for tests of what lies below the sign-in. */
  async welcomeStrangers(): Promise<void> {
    await this.#ask({ welcomesStrangers: true })
  }

  /** People then sign in through an issuer of the service's own, whose id tokens end soon. */
  async openIssuer(idTokenSeconds = 3600, host = serviceHost): Promise<void> {
    await this.#ask({ issuer: { idTokenSeconds, host } })
  }

  /** As if much time had passed since people signed in, or since they began to. */
  async expire(what: "flows" | "sessions"): Promise<void> {
    await this.#ask({ expire: what })
  }

  /** As if the service had been there all that time: the tasks of whoever is signed in have run in it. */
  async runTasksSince(time: Date): Promise<void> {
    await this.#ask({ runTasksSince: time.getTime() })
  }

  /** Method and address of each request since the last question, and usage events as "EVENT name {…}". */
  async arrived(): Promise<readonly string[]> {
    return (await this.#ask("tell what arrived")) as readonly string[]
  }

  async remove(): Promise<void> {
    await this.goAway()
    rmSync(this.#folder, { recursive: true })
  }

  async #ask(request: CloudRequest): Promise<unknown> {
    const answer = once(this.#process!, "message")
    this.#process!.send(request)
    return (await answer)[0] as unknown
  }
}

export function makeCertificates(folder: string): void {
  const make = "stand-ins/cloud/certificate/make.ts"
  const hosts = [serviceHost, organizationHost, companyHost, tenantHost, appHosts]
  spawnSync(process.execPath, [make, folder, ...hosts])
}
