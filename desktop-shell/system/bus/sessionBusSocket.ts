/**
 * The socket behind a D-Bus address, the way Node names it: an abstract one begins with a zero byte.
 * Undefined for an address without a socket on this machine.
 */
export function sessionBusSocket(address: string): string | undefined {
  for (const entry of address.split(";")) {
    const [transport, parameters = ""] = splitAtFirst(entry, ":")
    if (transport !== "unix") continue
    const values = new Map(
      parameters.split(",").map((parameter) => {
        const [key, value = ""] = splitAtFirst(parameter, "=")
        return [key, decodeURIComponent(value)]
      })
    )
    const path = values.get("path")
    if (path !== undefined) return path
    const name = values.get("abstract")
    if (name !== undefined) return `\0${name}`
  }
  return undefined
}

function splitAtFirst(text: string, sign: string): readonly [string, string?] {
  const place = text.indexOf(sign)
  return place === -1 ? [text] : [text.slice(0, place), text.slice(place + 1)]
}
