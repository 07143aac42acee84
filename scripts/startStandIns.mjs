// @ts-check
// Runs inside the main process before the app's own scripts: `node --import` names it. So the stand-ins
// of the cloud and of the agent runtime are there at every start, also when the app restarts itself or
// a link starts it, and they end with the app. An address or a command that was set is left alone.
import { fork, spawnSync } from "node:child_process"
import { randomUUID, sign, verify, X509Certificate } from "node:crypto"
import { once } from "node:events"
import { accessSync, constants, existsSync, mkdirSync, readFileSync, rmSync } from "node:fs"
import { createServer } from "node:net"
import { homedir } from "node:os"
import { join } from "node:path"

/** The service, the organization with an address of its own, and where pages of apps are shown. */
const hosts = ["oska-cloud.localhost", "halden.oska-cloud.localhost", "*.oska-apps.localhost"]
const folder = join(homedir(), ".oska-cloud")
const certificateFolder = join(folder, "certificates")
const certificate = join(certificateFolder, "cert.pem")
const sources = join(import.meta.dirname, "../stand-ins/cloud")
/** Whoever names this file in the environment would have it run in the stand-in as well, without end. */
const env = { ...process.env, NODE_OPTIONS: "" }

process.env["OSKA_AGENT_RUNTIME"] ??=
  `"${process.execPath}" "${join(import.meta.dirname, "../stand-ins/agent-runtime/start.ts")}"`
if (!process.env["OSKA_SERVICE_URL"]) await startCloud()
if (!process.env["OSKA_REPORTER_ADDRESS"]) await startReporter()

async function startCloud() {
  try {
    mkdirSync(folder, { recursive: true, mode: 0o700 })
    accessSync(folder, constants.W_OK)
  } catch {
    console.error(`The cloud's stand-in cannot write to the folder ${folder}.`)
    return
  }
  if (!hasCertificates()) {
    const makeCertificate = join(sources, "certificate/make.ts")
    spawnSync(process.execPath, [makeCertificate, certificateFolder, ...hosts], {
      env,
      stdio: "inherit"
    })
    // It has said why; the app starts all the same, without the cloud.
    if (!existsSync(certificate)) return
  }
  const port = await startService("cloud", [folder])
  process.env["OSKA_SERVICE_ADDRESS"] = `127.0.0.1:${port}`
  process.env["OSKA_SERVICE_AUTHORITY"] = certificate
  // The stand-in answers only this user's programs.
  process.env["OSKA_SERVICE_IDENTITY"] = join(certificateFolder, "guest-key.pem")
}

/** Takes what the app would tell its makers. Without it nothing is told. */
async function startReporter() {
  try {
    mkdirSync(folder, { recursive: true, mode: 0o700 })
    accessSync(folder, constants.W_OK)
  } catch {
    return
  }
  // Other users of the machine can't know it.
  const key = randomUUID().replaceAll("-", "")
  const own = { ...env, OSKA_REPORTER_KEY: key }
  const port = await startService("reporter", [join(folder, "reports.jsonl")], own)
  process.env["OSKA_REPORTER_ADDRESS"] = `http://${key}@127.0.0.1:${port}/1`
}

/**
 * @param {string} name
 * @param {string[]} args
 * @param {NodeJS.ProcessEnv} environment
 */
async function startService(name, args, environment = env) {
  // Opened here and handed over: no other program can have the port, and the app need not wait for
  // the stand-in, since its first requests do.
  const socket = createServer().listen(0, "127.0.0.1")
  await once(socket, "listening")
  const { port } = /** @type {import("node:net").AddressInfo} */ (socket.address())
  const program = join(import.meta.dirname, "../stand-ins", name, "start.ts")
  const service = fork(program, args, { env: environment, execArgv: [] })
  service.on("error", (error) => console.error(`The ${name}'s stand-in does not start:`, error))
  service.send("listen", socket, () => socket.close())
  service.unref()
  service.channel?.unref()
  return port
}

/**
 * Files that a crash of the machine has damaged make way for new ones, as nobody could connect any more,
 * and so do those of a version with fewer hosts.
 */
function hasCertificates() {
  if (!existsSync(certificate)) return false
  try {
    const names = readPair("cert.pem", "key.pem").subjectAltName?.split(", ")
    const guest = readPair("guest.pem", "guest-key.pem")
    const shown = new X509Certificate(readPem("guest-key.pem"))
    const isWhole = guest.fingerprint256 === shown.fingerprint256
    if (isWhole && hosts.every((host) => names?.includes(`DNS:${host}`))) return true
  } catch {
    // One wrong letter is enough.
  }
  rmSync(certificateFolder, { recursive: true, force: true })
  return false
}

/**
 * @param {string} name
 * @param {string} keyName
 */
function readPair(name, keyName) {
  const own = new X509Certificate(readPem(name))
  // A damaged key may still look like one: what counts is that the certificate knows what it signs.
  const text = Buffer.from(name)
  const signature = sign("sha256", text, readPem(keyName))
  const isPair = own.verify(own.publicKey) && verify("sha256", text, own.publicKey, signature)
  if (!isPair) throw new Error(`${name} and ${keyName} are no pair`)
  return own
}

/** @param {string} name */
function readPem(name) {
  return readFileSync(join(certificateFolder, name))
}
