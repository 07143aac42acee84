import { randomUUID } from "node:crypto"
import type { Bus, BusObject } from "./Bus.ts"

/** By name, what a portal is told and what it answers. */
export type PortalValues = Readonly<Record<string, unknown>>

/** A portal of the desktop: it does for an app what the user allows. */
export function portal(name: string): BusObject {
  return {
    destination: "org.freedesktop.portal.Desktop",
    path: "/org/freedesktop/portal/desktop",
    interface: `org.freedesktop.portal.${name}`
  }
}

/** Fails where the desktop has no such portal. */
export async function portalVersion(bus: Bus, { interface: name }: BusObject): Promise<number> {
  const properties = { ...portal(""), interface: "org.freedesktop.DBus.Properties" }
  const [version] = await bus.call<[number]>(properties, "Get", "ss", [name, "version"])
  return version
}

/**
 * Asks a portal for something that the user decides. Null when they refuse. The answer comes as a
 * signal of an object made for it, whose name both sides know before.
 */
export async function askPortal(
  bus: Bus,
  asked: BusObject,
  member: string,
  signature: string,
  bodyWith: (options: PortalValues) => unknown[]
): Promise<PortalValues | null> {
  const handle = portalToken()
  const sender = bus.name.slice(1).replaceAll(".", "_")
  const path = `/org/freedesktop/portal/desktop/request/${sender}/${handle}`
  const { promise, resolve, reject } = Promise.withResolvers<PortalValues | null>()
  const stop = await bus.listen(
    { ...portal("Request"), path },
    "Response",
    (code: number, results: PortalValues) => {
      if (code < 2) resolve(code === 0 ? results : null)
      else reject(new Error(`The desktop did not answer ${member}: ${code}`))
    }
  )
  try {
    const body = bodyWith({ handle_token: bus.variant("s", handle) })
    const [answer] = await Promise.all([promise, bus.call(asked, member, signature, body)])
    return answer
  } finally {
    stop()
  }
}

export function portalToken(): string {
  return `app_${randomUUID().replaceAll("-", "")}`
}
