import { isPrivateOrLoopbackIpv4 } from "./isPrivateOrLoopbackIpv4.ts"

/** Whether a host, as an address has it, is this machine or one of its own network. */
export function isLocalAddress(host: string): boolean {
  const name = host.toLowerCase().replace(/\.$/, "")
  if (name === "localhost" || name.endsWith(".localhost")) return true
  // Loopback, private and link-local.
  if (name.startsWith("[")) return /^\[(?:::1|f[cd][\da-f]{2}:.*|fe[89ab][\da-f]:.*)\]$/.test(name)
  const parts = /^(\d+)\.(\d+)\.(\d+)\.(\d+)$/.exec(name)
  if (!parts) return false
  const [, a, b, c, d] = parts.map(Number)
  return isPrivateOrLoopbackIpv4([a!, b!, c!, d!])
}
