import { execFile } from "node:child_process"
import { promisify } from "node:util"
import { portal } from "../system/bus/askPortal.ts"
import { Bus } from "../system/bus/Bus.ts"
import { withinTime } from "../withinTime.ts"
import { isProxyException } from "./isProxyException.ts"

const run = promisify(execFile)

/** A desktop that does not answer must not hold up the first request for long. */
const limitMs = 2000

/** Which proxies serve an address, the best one first, as the system's settings have it. */
export async function askDesktopForProxies(url: string): Promise<readonly string[]> {
  if (process.platform === "linux") return askPortal(url)
  if (process.platform !== "darwin") return []
  const { stdout } = await run("/usr/sbin/scutil", ["--proxy"], { timeout: limitMs })
  return readMacProxies(stdout, url)
}

async function askPortal(url: string): Promise<readonly string[]> {
  const bus = await Bus.connect("session")
  try {
    const answer = bus.call<[readonly string[]]>(portal("ProxyResolver"), "Lookup", "s", [url])
    const [proxies] = await withinTime(answer, limitMs)
    return proxies
  } finally {
    bus.disconnect()
  }
}

/** From lines such as "HTTPSProxy : proxy.example"; the exceptions are numbered. */
export function readMacProxies(settings: string, url: string): readonly string[] {
  const lines = settings.split("\n").map((line) => line.trim().split(" : "))
  const values = new Map(lines.map(([name = "", value = ""]) => [name, value]))
  const exceptions = lines.flatMap(([name = "", value = ""]) => (/^\d+$/.test(name) ? [value] : []))
  const host = values.get("HTTPSProxy")
  if (values.get("HTTPSEnable") !== "1" || !host || isProxyException(url, exceptions)) return []
  return [`http://${host}:${values.get("HTTPSPort") ?? 80}`]
}
